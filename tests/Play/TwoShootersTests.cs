/*
 * Plays matches between a host and the guest it invites, driving both games with text commands and
 * checking the JSON state they report. Each test starts the host first, because `Join` needs it to
 * invite the guest, and then has both games ask for the same mode. `Play` takes a match through a
 * spell of failing calls to the victory screen, while the bot test minimises each game in turn and
 * watches the bots from the other. Positions are compared through `Place`.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Play;

/// <summary>Tests matches of two players. In most of them, the account calls of the guest are slow, and for a second none of these calls succeeds.</summary>
public sealed class TwoShootersTests
{
    const float kSpeed = 3;

    [LongFact] public Task Two_players_finish_a_team_match_despite_slow_account_calls() => Play("QVTDM", "TDMVictoryScreen");
    [LongFact] public Task Two_players_finish_a_rumble_despite_slow_account_calls() => Play("TDMRB", "TDMVictoryScreen");
    [LongFact] public Task Two_players_finish_a_battle_royale_despite_slow_account_calls() => Play("QVBR", "BattleRoyaleVictoryScreen");
    [LongFact] public Task Two_players_finish_a_battle_royale_in_squads_despite_slow_account_calls() => Play("EVT-LAMPS", "BattleRoyaleVictoryScreen");

    [LongFact]
    public async Task All_bots_play_on_no_matter_who_minimises_the_game()
    {
        await using var host = await PlayedGame.StartAsync(kSpeed);
        await using var guest = await Join(host);
        await Task.WhenAll(host.Do("match QVTDM"), guest.Do("match QVTDM"));
        await guest.WaitForState(state => (string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME);
        // Both orders are tried, so the bots have to keep moving whether the host or the guest is
        // away.
        foreach (var (away, here) in new[] { (host, guest), (guest, host) })
        {
            await away.Do("minimise");
            await here.Do("run 2");
            // Starting places are read only after the other game has been away for a while, so
            // moves made before that don't count.
            var unmoved = Bots(await here.State()).ToDictionary(bot => (string)bot["name"]!, Place);
            await here.WaitForState(state =>
            {
                foreach (var bot in Bots(state))
                {
                    string name = (string)bot["name"]!;
                    // This is the straight distance from the starting place, not the path walked:
                    // from (0, 0), a bot seen at (2, 2) is about 2.8 away and still counts as
                    // unmoved.
                    bool hasMoved = unmoved.TryGetValue(name, out var was) && Vector2.Distance(was, Place(bot)) > 3;
                    // A bot that has moved once is done, even if it returns later, so the bots
                    // needn't all be away from their starting places at the same moment.
                    if (hasMoved) unmoved.Remove(name);
                }
                return unmoved.Count == 0;
            }, "a move of each bot");
            await away.Do("restore");
            await away.Do("run 2");
        }

        static IEnumerable<JsonNode> Bots(JsonObject state) => state["players"]!.AsArray().Where(player => (bool)player!["bot"]!)!;
    }

    static async Task<PlayedGame> Join(PlayedGame host)
    {
        await host.Wait("Home_Screen", 120);
        // With the host's seed, the guest's game would make the same random choices.
        var guest = await host.Invite(kSpeed, "--seed 2");
        await guest.Wait("Home_Screen", 120);
        return guest;
    }

    static async Task Play(string mode, string victoryScreen)
    {
        await using var host = await PlayedGame.StartAsync(kSpeed);
        await using var guest = await Join(host);
        await Both(game => game.Do($"match {mode}"));
        await guest.Do("net delay 100");
        await guest.WaitForState(state => (string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME);
        await Both(game => game.Do("run 2"));

        // The host walks while the guest's account calls fail. Afterwards both games show the host in the same place.
        string name = (string)(await host.State())["me"]!["name"]!;
        await guest.Do("net lose 100");
        await host.Do("stick move 0.2 1");
        await guest.Do("run 1");
        await guest.Do("net lose 0");
        await host.Do("stick move 0 0");
        await host.Do("run 1");
        // Read only after the stick is released and the host has run on, since a place taken in
        // mid-walk would soon be out of date.
        var there = Place((await host.State())["me"]);
        await guest.WaitForState(state =>
        {
            var shownHost = state["players"]!.AsArray().Single(player => (string?)player!["name"] == name);
            return Vector2.Distance(there, Place(shownHost)) < 0.5f;
        }, "the host in the same place");

        await Both(game => game.Do("bot on"));
        await Both(game => game.Wait(victoryScreen, 480));

        // Starts the action in both games before waiting for either, so neither has to finish
        // first.
        Task Both(Func<PlayedGame, Task> act) => Task.WhenAll(act(host), act(guest));
    }

    static Vector2 Place(JsonNode? player) => Gunner.Point(player!["place"]);
}
