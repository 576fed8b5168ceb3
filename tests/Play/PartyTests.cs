using System.Numerics;
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Play;

/// <summary>Pool Party played with keys: the player runs with the crowd, jumps to a tile and passes the bomb on.</summary>
public sealed class PartyTests
{
    [LongFact]
    public async Task A_whole_Pool_Party_with_lava_coins_and_bomb_can_be_played_with_keys()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 120);
        await game.Do("run 3");
        await game.Do("match DEVIL_PLAYGROUND");
        HashSet<string> played = [], held = [];
        var state = await game.WaitForState(state => state["party"] is not null);
        int before = GoldOf(state);
        while (!IsOpen(state, "GameEndStatsScreen"))
        {
            var party = state["party"]!;
            if ((string)party["status"]! == Statuses.PW_IN_MINIGAME) played.Add((string)party["game"]!);
            await Act(party);
            await game.Do("run 0.2");
            state = await game.State();
        }
        Assert.Equal(3, played.Count);
        await game.WaitForState(state => GoldOf(state) > before);

        // The button named Quit says REPLAY now. It leads into another match, even after the player's first one. The screen of a new level may cover it.
        var player = new Collector(game);
        await player.Until(async () =>
        {
            if (IsOpen(await game.State(), "LevelUpScreen")) await game.Do("key Escape");
            return await player.TapIfThere("GameEndStatsScreen/Quit");
        });
        await game.WaitForState(state => (string?)state["party"]?["status"] == Statuses.PW_IN_MINIGAME);

        async Task Act(JsonNode party)
        {
            HashSet<string> wanted = [];
            bool isTimeToChooseTile = (float?)party["left"] is > 5 and < 6;
            switch ((string?)party["stage"])
            {
                case Statuses.FL_COUNTDOWN_STAGE: wanted = ToTheCrowd(party["people"]!.AsArray()); break;
                case Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE when isTimeToChooseTile: await game.Do("key S"); break;
                case Statuses.PB_CALM_STATE or Statuses.PB_HOT_STATE or Statuses.PB_HOTTER_STATE: await game.Do("key Space"); break;
            }
            foreach (string key in held.Except(wanted)) await game.Do($"key {key} up");
            foreach (string key in wanted.Except(held)) await game.Do($"key {key} down");
            held = wanted;
        }
    }

    [Fact]
    public Task A_match_pays_and_leads_home() => ClassicMatchTests.PlayForPay("DEVIL_PLAYGROUND");

    [Fact]
    public async Task On_the_lava_only_the_local_players_squad_has_names_and_an_arrow_marks_the_player()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        await game.Do($"server game {Types.FLOORISLAVA}");
        await game.Do("match DEVIL_PLAYGROUND");
        await game.WaitForState(state => (string?)state["party"]?["status"] == Statuses.PW_IN_MINIGAME);
        var texts = (await game.Do("texts"))["texts"]!.AsArray();
        const int squadSize = 4;
        Assert.Equal(squadSize, texts.Count(text => (string?)text!["path"] == "PartyPlayer/Name"));
        Assert.NotEmpty((await game.Do("tree MyArrow"))["nodes"]!.AsArray());
    }

    [Fact]
    public async Task A_player_who_has_chosen_a_tile_for_its_coins_jumps_there()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        await game.Do($"server game {Types.GO_FOR_GOLD}");
        await game.Do("match DEVIL_PLAYGROUND");
        var start = await game.WaitForState(state => (string?)state["party"]?["stage"] == Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE);
        Vector2 seat = PlaceOf(MeIn(start));
        // It depends on the seat which of the keys lead to a tile.
        foreach (string key in (string[])["S", "W", "A", "D"])
        {
            await game.Do($"key {key}");
            await game.Do("run 0.1");
        }
        // The player stays on the tile for a moment only, and is back in the seat when the points are counted.
        float farthest = 0;
        var state = await game.State();
        while ((string?)state["party"]?["stage"] != Statuses.GG_POINT_FEEDBACK_STAGE)
        {
            farthest = Math.Max(farthest, Vector2.Distance(seat, PlaceOf(MeIn(state))));
            await game.Do("run 0.2");
            state = await game.State();
        }
        // The tiles in reach are a few units away from the seat.
        Assert.InRange(farthest, 1, 10);

        static JsonNode? MeIn(JsonObject state) => state["party"]!["people"]!.AsArray().Single(one => (bool)one!["me"]!);
    }

    static int GoldOf(JsonObject state) => (int)state["wallet"]!["gold"]!;

    static bool IsOpen(JsonObject state, string screen) => state["screens"]!.AsArray().Any(open => (string?)open == screen);

    /// <summary>The keys that lead to the player who has the most others nearby.</summary>
    static HashSet<string> ToTheCrowd(JsonArray people)
    {
        const float nearby = 2.5f, closeEnough = 0.4f;
        var others = people.Where(one => !(bool)one!["me"]! && !(bool)one["out"]!).Select(PlaceOf).ToList();
        if (others.Count == 0) return [];
        var crowd = others.MaxBy(place => others.Count(other => Vector2.Distance(place, other) < nearby));
        var way = crowd - PlaceOf(people.Single(one => (bool)one!["me"]!));
        (string Key, bool IsWanted)[] keys =
            [("D", way.X > closeEnough), ("A", way.X < -closeEnough), ("W", way.Y > closeEnough), ("S", way.Y < -closeEnough)];
        return [.. keys.Where(key => key.IsWanted).Select(key => key.Key)];
    }

    static Vector2 PlaceOf(JsonNode? one) => new((float)one!["at"]![0]!, (float)one["at"]![1]!);
}
