/*
 * Plays whole matches through scripted clients against a test server, and checks squad sizes, the
 * ranking and the reported results. Both tests take their events from `Modes` and sign players in.
 * The inner `PlayAsync` then follows one player from the running match to the eviction from the
 * room, so quick play must have been requested before it is called. At the end, both tests wait
 * until the server has no rooms left.
 */
using Protocol.Rooms;

namespace Server.Tests.Rooms;

public class EveryShooterModeTests
{
    /// <summary>
    /// Event ID, fighters including bots, and squads. The long test casts these columns by
    /// position, so a changed order or type fails there only at run time.
    /// </summary>
    public static TheoryData<string, int, int> Modes => new()
    {
        { "QVTDM", 8, 2 },
        { "QVTDM_2V2", 4, 2 },
        { "TDMRB", 8, 2 },
        { "QVBR", 12, 12 },
        { "EVT-LAMPS", 16, 4 },
    };

    [Theory]
    [MemberData(nameof(Modes))]
    public async Task A_match_of_players_and_bots_runs_from_the_lobby_to_the_results(string eventId, int players, int squads)
    {
        await using var rooms = new TestRooms(speed: 40);
        await PlayAsync(rooms, eventId, players, squads, "Ann", "Bob");
        await rooms.UntilEmpty();
    }

    /// <summary>Eight players at a time play on one server.</summary>
    [LongFact]
    public async Task Fifty_matches_of_each_mode_end_and_leave_nothing_behind()
    {
        await using var rooms = new TestRooms(speed: 40);
        (string, int, int)[] modes = [.. Modes.Select(m => ((string)m[0], (int)m[1], (int)m[2]))];
        int begun = 0, all = 50 * modes.Length;
        await Task.WhenAll(Enumerable.Range(0, 8).Select(PlayOneAfterTheOther));
        await rooms.UntilEmpty();
        Assert.Equal(all, rooms.Accounts.Ended.Count);

        async Task PlayOneAfterTheOther(int lane)
        {
            while (true)
            {
                // The lanes share this counter, so each number from 1 to `all` is played once.
                // With 5 modes, numbers 1 to 250 give each remainder, and so each mode, exactly 50
                // times.
                int match = Interlocked.Increment(ref begun);
                if (match > all) return;
                (string eventId, int players, int squads) = modes[match % modes.Length];
                ScriptedPlayer player = await rooms.SignInAsync($"Lane{lane}n{match}");
                player.QuickPlay(eventId);
                await PlayAsync(player, players, squads);
            }
        }
    }

    static async Task PlayAsync(TestRooms rooms, string eventId, int players, int squads, params string[] names)
    {
        ScriptedPlayer[] people = await Task.WhenAll(names.Select(rooms.SignInAsync));
        foreach (ScriptedPlayer player in people) player.QuickPlay(eventId);
        await Task.WhenAll(people.Select(p => PlayAsync(p, players, squads)));
        Assert.Equal(names.Length, rooms.Accounts.Ended.Count(o => names.Select(TestAccounts.IdOf).Contains(o.PlayerId)));
    }

    static async Task PlayAsync(ScriptedPlayer player, int players, int squads)
    {
        await player.Until(() => player.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        Assert.Equal(players, player.State.FindAll(Types.PLAYER).Count);
        Assert.Equal(squads, player.Game.FindOne<PumbleWarComp>(Types.PUMBLE_WAR)!.SquadIds.Count);
        player.ReportLoaded();
        await player.Until(() => player.MatchStatus == Statuses.PW_IN_MINIGAME, "fighting");
        // The condition also acts: each time it is evaluated during the fight, the player brawls.
        await player.Until(() =>
        {
            if (player.MatchStatus == Statuses.PW_IN_MINIGAME) player.Brawl();
            return player.Changed.Exists(c => c.Comp.Id == Ids.MATCH_END);
        }, "over");
        List<string> ranking = player.Last<WinnerComp>(w => w.Winners.Count > 0)!.Winners;
        // In a battle royale, the squad that is eliminated first is ranked last. Despite its name, `EliminatedPlayers` lists squads, among them an empty one
        // that isn't ranked.
        if (player.Last<EliminatedOrder>(o => o.EliminatedPlayers.Count > 0) is { } order)
        {
            List<string> losers = ranking[1..];
            // Eliminations run from last place upwards, hence the reversal. If the ranking is A,
            // B, C and the eliminations are C, B, both sides are B, C.
            Assert.Equal(losers, order.EliminatedPlayers.Where(losers.Contains).Reverse());
        }
        await player.Until(() => player.Evicted != LeaveGameReason.NONE, "out of the room");
        player.Disconnect();
    }
}
