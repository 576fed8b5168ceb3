/*
 * Plays one team match and compares what the HUD shows with the state that the game reports. First
 * an onlooker looks at the picture with a popup and with the whole map open. Then the bot is
 * switched on, and up to twelve looks with play in between compare clock, scores, magazine and
 * minimap. Minimap marks are compared by their offset from the player's own mark, so the position
 * of the map picture doesn't matter.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Play;

public sealed class HudTests
{
    /// <summary>Units on the minimap for one unit of the world.</summary>
    const float kScale = 4.25f;

    /// <summary>Units on the minimap by which a mark may be off.</summary>
    const float kTolerance = 12;

    [Fact]
    public async Task Clock_score_magazine_and_minimap_agree_with_the_state_of_the_match()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        await game.Wait("Home_Screen", seconds: 120);
        await game.Do("match QVTDM");
        await game.WaitForState(state => (string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME && state["me"]?["place"] is not null);
        await game.Do("run 6");
        var onlooker = new Onlooker(game);
        await game.Do("popup friend Zuzu wants to be your friend!");
        await game.Do("run 1");
        await onlooker.Look("a friend asks");
        await game.Do("key M");
        await game.Do("run 1");
        await onlooker.Look("the whole map is open");
        await game.Do("key M");
        onlooker.SawNoFault();
        await game.Do("bot on");
        int marks = 0;
        for (int look = 0; look < 12; look++)
        {
            await game.Do("run 5");
            var state = await game.State();
            var room = state["room"]!;
            var me = state["me"]!;
            int left = (int)room["left"]!;
            // Whole seconds become minutes and seconds of two digits each: 125 left must read "02
            // : 05".
            Assert.Equal([$"{left / 60:00} : {left % 60:00}"], await player.Texts("Score/Time"));
            Assert.Equal([$"{room["blue"]}", $"{room["red"]}"], [.. await player.Texts("Score/BlueScore"), .. await player.Texts("Score/RedScore")]);
            // While the player is out or has no health, only clock and scores are compared.
            if ((bool)me["out"]! || (int)me["health"]! <= 0) continue;
            Assert.Equal([$"{me["gun"]!["loaded"]}"], await player.Texts("Slab/Rounds"));
            var seen = (await game.Do("tree MapPicture"))["nodes"]!.AsArray().ToList();
            // Without the player's own mark there is nothing to measure the other marks from.
            if (seen.Find(node => (string?)node!["shows"] == "minimap_me") is not { } mine) continue;
            foreach (string sprite in (string[])["minimap_enemy", "minimap_friend"])
            {
                bool areFriends = sprite == "minimap_friend";
                var players = state["players"]!.AsArray().Where(other => other!["place"] is not null && IsFriend(other, me) == areFriends).ToList();
                foreach (var mark in seen.Where(node => (string?)node!["shows"] == sprite))
                {
                    // One of the players must be where the mark shows.
                    var markOffset = Middle(mark!) - Middle(mine);
                    var myPlace = Gunner.Point(me["place"]!);
                    // A player 10 units away belongs 42.5 from the middle. The tolerance of 12 is
                    // nearly 3 units of the world. A player without a mark is no failure, only a
                    // mark without a player.
                    Assert.Contains(players, other => Vector2.Distance((Gunner.Point(other!["place"]!) - myPlace) * kScale, markOffset) < kTolerance);
                    marks++;
                }
            }
        }
        // Without a single mark the loop would pass having compared none.
        Assert.True(marks > 0, "nobody was ever on the minimap");

        static bool IsFriend(JsonNode other, JsonNode me) => (string?)other["squad"] == (string?)me["squad"];
    }

    static Vector2 Middle(JsonNode node)
    {
        // The box holds left, top, width and height: 10, 20, 8, 6 has its middle at 14, 23.
        var box = node["box"]!.AsArray().GetValues<float>().ToArray();
        return new(box[0] + box[2] / 2, box[1] + box[3] / 2);
    }
}
