/*
 * Plays whole island matches against a manual clock that each `BotMatch.Step` moves on before
 * stepping the room, so no real waiting is involved. Every test builds a `BotMatch` from a seed,
 * steps it until the room reaches a status or the match ends, and acts or looks in between. The
 * tests of balance run 200 or 300 seeds in parallel, which works because each seed has its own
 * clock, world and room, and they compare the counts with tolerant ranges. The other tests stage
 * one situation with a fixed seed. `Played` collects the figures of a match from changes between
 * two steps, and its report serves as the failure message.
 */
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Squid;
using Server.Rooms.Squid.Island;
using Xunit.Abstractions;

namespace Server.Tests.Rooms;

/// <summary>Tests Playground Island in simulated matches, with a clock that jumps from step to step.</summary>
public class IslandPlaysTests(ITestOutputHelper output)
{
    [LongFact]
    public void Playground_Island_matches_all_end_and_each_squad_wins_its_share()
    {
        // Half of the matches are for five crowns instead of three.
        Played[] all = [.. ParallelEnumerable.Range(1, 200).Select(seed => Played.Match(seed, seed % 2 == 0 ? "island" : "island5"))];
        string report = Played.Report(all);
        output.WriteLine(report);
        // A match that is still undecided after 40 simulated minutes comes back with NONE, so this
        // catches matches that hang.
        Assert.True(all.All(p => p.Winner != PlayerRole.NONE), report);
        // This allows the guards 40 to 60 % of the 200 matches.
        Assert.True(all.Count(p => p.Winner == PlayerRole.DEVIL) is >= 80 and <= 120, report);
        double[] roams = [.. all.SelectMany(p => p.Roams).Order()];
        // The times of all matches are pooled and sorted, so a long match with many roams weighs
        // more than a short one. With an even number of times this takes the upper of the two
        // middle ones, such as the third of four.
        double median = roams[roams.Length / 2];
        Assert.True(median is >= 60 and <= 120, report);
    }

    /// <summary>Among eleven bots, a player must matter, but not decide alone.</summary>
    [LongFact]
    public void The_squad_of_a_good_player_is_mostly_but_not_always_the_first_at_the_buzzer()
    {
        int first = ParallelEnumerable.Range(1, 200).Count(IsFirstAtBuzzer);
        output.WriteLine($"first {first} times of 200");
        // This is 55 to 75 % of the matches: clearly more than half, yet far from certain.
        Assert.InRange(first, 110, 150);

        static bool IsFirstAtBuzzer(int seed)
        {
            var staged = new BotMatch(seed, "island");
            var me = new IslandGuest(staged.Match, staged.Room, Skill.Good);
            while (staged.Room.Status != GameStatus.MEETING_VOTING)
            {
                // The guest moves before the room does, so it acts on the state that the previous
                // step left behind.
                me.Step();
                staged.Step();
            }
            // VOTEBY holds the role of the squad that may vote, as a byte. It is read at the first
            // vote of the match, so only the first roam counts.
            return staged.DescribeIsland().GetByte(SquidIslandData.VOTEBY) == (byte)me.Squad.Role;
        }
    }

    [LongFact]
    public void A_good_player_wins_about_two_of_three_matches_and_an_idle_one_of_three()
    {
        int good = MatchesWon(Skill.Good, "island");
        int idle = MatchesWon(Skill.Idle, "island");
        output.WriteLine($"won {good} times of 300 by a good player, {idle} by an idle one");
        // Of 300 matches, the good player may win about 58 to 73 %, the idle one 25 to 40 %. The
        // ranges don't overlap, so skill must make a difference.
        Assert.True(good is >= 175 and <= 220 && idle is >= 75 and <= 120, $"{good} and {idle}");
    }

    static int MatchesWon(Skill skill, string rules) => ParallelEnumerable.Range(1, 300).Count(seed =>
    {
        var staged = new BotMatch(seed, rules);
        var me = new IslandGuest(staged.Match, staged.Room, skill);
        while (!staged.Match.HasEnded)
        {
            me.Step();
            staged.Step();
        }
        // A match counts only if the guest's own squad is the winner.
        return staged.Match.Winner == me.Squad;
    });

    [LongFact]
    public void One_player_helps_the_squad_in_the_tug_of_war_but_does_not_decide_it()
    {
        int eager = WonWith(taps: 7);
        int idle = WonWith(taps: 0);
        output.WriteLine($"won {eager} times of 200 with an eager player, {idle} with an idle one");
        // Of 200 games, this is 60 to 80 % with an eager player and 25 to 47.5 % with an idle one,
        // so the two results must lie on either side of one half.
        Assert.True(eager is >= 120 and <= 160 && idle is >= 50 and <= 95, $"{eager} and {idle}");
    }

    /// <summary>Plays 200 tugs of war with a player who taps this often per second. Returns how many the player's squad wins.</summary>
    static int WonWith(double taps) => ParallelEnumerable.Range(1, 200).Count(seed =>
    {
        var staged = new BotMatch(seed, "island");
        // This must be set before the first step, since the loop below ends with the first game
        // that has a result.
        staged.World.FirstGame = SquidGameType.TUG_OF_WAR;
        Contestant me = staged.Match.Present.First();
        // The seat no longer counts as a bot, so that the pull of this player comes from the
        // messages below.
        me.Seat.IsBot = false;
        KeyValues pull = new KeyValues(capacity: 1).PutDouble(PlayerBattleRoyaleData.TAP_RATE, taps);
        while (staged.Match.Played.Count == 0)
        {
            staged.Step();
            // With a rate of 0 no message is sent at all, which stands for a player who never
            // touches the screen.
            bool isPulling = staged.Room.Status == GameStatus.IN_PROGRESS && taps > 0;
            if (isPulling) staged.Match.Receive(me.Seat, RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA, pull);
        }
        return staged.Match.Played[0].WonBy == staged.Match.SquadOf(me).Role;
    });

    [Fact]
    public void Squads_land_apart_get_new_tasks_after_each_game_and_play_no_game_twice()
    {
        // The squads land on opposite sides of this x. The comparison of two truths below demands
        // both: PUMBLE members lie left of it, and the others don't.
        const float kBuzzerX = -1.5f;
        var staged = new BotMatch(seed: 5, "island");
        foreach (IslandSquad squad in staged.Match.Squads)
            Assert.All(squad.Members, member => Assert.Equal(squad.Role == PlayerRole.PUMBLE, member.Place.X < kBuzzerX));
        while (!staged.Match.HasEnded)
        {
            bool wasRoaming = staged.Match.IsRoaming;
            staged.Step();
            // This catches the step in which roaming begins, including the first landing, before
            // the bots have had further steps to collect or solve anything.
            if (staged.Match.IsRoaming && !wasRoaming) AssertWorkIsNew();
            // Before the first game there is nothing to repeat, so the first vote is left to the
            // bots.
            if (staged.Room.Status != GameStatus.MEETING_VOTING || staged.Match.Played.Count == 0) continue;
            // Everybody votes for the first game again.
            KeyValues again = new KeyValues(capacity: 1).PutByte(Player.VOTED_FOR_GAME, (byte)staged.Match.Played[0].Round);
            foreach (Contestant player in staged.Match.Present) staged.Match.Receive(player.Seat, RoomSendCommands.VOTE, again);
        }
        // With a single game, the check for distinct rounds would pass without proving anything.
        Assert.True(staged.Match.Played.Count > 1);
        Assert.Distinct(staged.Match.Played.Select(played => played.Round));

        void AssertWorkIsNew()
        {
            Assert.All(staged.DescribeIsland().GetObjects(SquidIslandData.ITEMS)!, item => Assert.False(item.GetBool(MapItem.COLLECTED)));
            foreach (IslandTask task in staged.Match.Squads.SelectMany(squad => squad.Tasks))
            {
                Assert.False(task.IsDone);
                Assert.Equal(0, task.Collected);
            }
        }
    }

    /// <summary>
    /// Both squads get their turn at being better, so a rule that simply prefers the first or the
    /// second squad would fail one of the cases.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void The_squad_that_has_done_more_chooses_the_game_if_nobody_presses_the_buzzer(int squad)
    {
        var staged = new BotMatch(seed: 5, "island");
        while (!staged.Match.IsRoaming) staged.Step();
        IslandSquad better = staged.Match.Squads[squad];
        // One finished task is enough to put this squad ahead, because roaming has only just
        // begun.
        better.Tasks[0].IsDone = true;
        // Without this timer, the time on the island is over.
        staged.Room.Timers.Stop(TimerType.STATUS_CHANGE_IN);
        while (staged.Room.Status != GameStatus.MEETING_VOTING) staged.Step();
        Assert.Equal((byte)better.Role, staged.DescribeIsland().GetByte(SquidIslandData.VOTEBY));
    }

    [Fact]
    public void A_vote_does_not_wait_for_a_player_who_disconnects()
    {
        var staged = new BotMatch(seed: 5, "island");
        while (!staged.Match.IsRoaming) staged.Step();
        IslandSquad squad = staged.Match.Squads[0];
        // As persons, the members don't vote by themselves as bots do, so the only votes are those
        // sent below.
        foreach (Contestant member in squad.Members) member.Seat.BecomePerson();
        Contestant slow = squad.Members[0];
        staged.Match.Buzz(slow);
        while (staged.Room.Status != GameStatus.MEETING_VOTING) staged.Step();
        KeyValues round = new KeyValues(capacity: 1).PutByte(Player.VOTED_FOR_GAME, (byte)SquidGameType.TUG_OF_WAR);
        foreach (Contestant member in squad.Members.Where(member => member != slow)) staged.Match.Receive(member.Seat, RoomSendCommands.VOTE, round);
        DateTimeOffset since = staged.World.Now;
        while ((staged.World.Now - since).TotalSeconds < 5) staged.Step();
        // All but one have voted for five seconds, and the vote is still open. This shows that it
        // was waiting for the slow player, and that the end seen later comes from the
        // disconnection.
        Assert.Equal(GameStatus.MEETING_VOTING, staged.Room.Status);
        slow.Seat.Visitor = null;
        staged.Match.CutOff(slow.Seat);
        while (staged.Room.Status == GameStatus.MEETING_VOTING) staged.Step();
        // The time runs from the votes of the others, not from the disconnection. The loop above
        // has already used 5 seconds, so the vote must end within about 3 seconds of the cut.
        Assert.InRange((staged.World.Now - since).TotalSeconds, 5, 8);
    }

    [Fact]
    public void Votes_for_the_next_game_are_secret_until_the_vote_is_over()
    {
        var staged = new BotMatch(seed: 5, "island");
        while (!staged.Match.IsRoaming) staged.Step();
        staged.Match.Buzz(staged.Match.Present.First());
        int votes = 0;
        while (staged.Room.Status != GameStatus.MEETING_VOTING_RESULTS)
        {
            // The count is taken before each step, so the state that ends the loop, in which votes
            // may be seen, isn't included. The maximum keeps a vote that showed up only briefly.
            votes = Math.Max(votes, CountShownVotes());
            staged.Step();
        }
        Assert.Equal(0, votes);
        // This proves that the counter can see votes at all. Otherwise the 0 above would mean
        // little.
        Assert.True(CountShownVotes() > 0);

        int CountShownVotes()
        {
            // Without a list of games there are no votes to see, so a missing list counts as 0.
            KeyValues[] rounds = staged.DescribeIsland().GetObjects(SquidIslandData.GAMES_FOR_VOTE) ?? [];
            return rounds.Sum(round => round.GetTexts(SquidIslandGameData.VOTES)!.Length);
        }
    }

    /// <summary>A match of twelve bots.</summary>
    sealed class BotMatch
    {
        readonly ManualTime mTime = new();

        public BotMatch(int seed, string rules)
        {
            var content = new GameContent(GameFolders.Content);
            var accounts = new TestAccounts(content);
            World = new RoomWorld(accounts, new ServerClock(speed: 1, mTime), content, seed);
            // The plan of the island is copied with other rules, such as "island5" for five
            // crowns.
            RoomPlan plan = World.Events.ByMode(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND)! with { Rules = rules };
            Room = new ClassicRoom(World, new RoomLoop(World), plan, "QUTEST", number: 1, isPublic: false);
            foreach (RoomPlayer person in accounts.GetBotsAsync().Result.Take(12)) Room.AddBot(person);
            // Without players, the bots would hurry. With a factor of 1 they take their usual time. The first IslandMatch is created only to read the other
            // rules for bots.
            ContestantRules.BotRules usual = new IslandMatch(Room).Bots;
            Match = new IslandMatch(Room) { Bots = usual with { Hurry = 1 } };
            Room.Match = Match;
            Match.Begin();
        }

        public RoomWorld World { get; }
        public ClassicRoom Room { get; }
        public IslandMatch Match { get; }

        public void Step()
        {
            // The clock must jump first, so that the room finds one step's worth of time gone by
            // when it runs.
            mTime.Jump(RoomLoop.Step);
            Room.Step();
        }

        /// <summary>Returns what the client of the first player knows about the island.</summary>
        public KeyValues DescribeIsland()
        {
            KeyValues state = new();
            // The description is written from the viewpoint of the first seat, so it leaves out
            // what is hidden from that player.
            Match.Describe(Room.Seats.First(), state);
            return state.GetObject(Game.SQUID_ISLAND_DATA)!;
        }
    }

    /// <param name="Roams">Seconds that the squads spent on the island before each buzzer.</param>
    sealed record Played(PlayerRole Winner, double Minutes, List<double> Roams, List<(SquidGameType Round, PlayerRole WonBy, double Seconds)> Rounds)
    {
        public static Played Match(int seed, string rules)
        {
            var staged = new BotMatch(seed, rules);
            var world = staged.World;
            var room = staged.Room;
            var match = staged.Match;
            DateTimeOffset began = world.Now;
            DateTimeOffset roamBegan = began;
            DateTimeOffset gameBegan = began;
            List<double> roams = [];
            List<(SquidGameType Round, PlayerRole WonBy, double Seconds)> rounds = [];
            // The limit of 40 minutes lets a match that is stuck end up in the report instead of
            // blocking the test run.
            while (!match.HasEnded && (world.Now - began).TotalMinutes < 40)
            {
                // Both values are taken before the step, since only a comparison with the state
                // after it reveals that something has just begun or ended.
                bool wasRoaming = match.IsRoaming;
                GameStatus statusBefore = room.Status;
                staged.Step();
                if (!wasRoaming && match.IsRoaming) roamBegan = world.Now;
                if (wasRoaming && !match.IsRoaming) roams.Add((world.Now - roamBegan).TotalSeconds);
                if (room.Status == statusBefore) continue;
                switch (room.Status)
                {
                    case GameStatus.IN_PROGRESS:
                        gameBegan = world.Now;
                        break;
                    // The game is over when its cutscene begins. Its winner is recorded only with the result after that.
                    case GameStatus.IN_PROGRESS_CUTSCENE:
                        rounds.Add((match.Kind, PlayerRole.NONE, (world.Now - gameBegan).TotalSeconds));
                        break;
                    case GameStatus.IN_PROGRESS_RESULT:
                        // This completes the entry that the cutscene added, so it relies on the
                        // cutscene coming before the result. A game that starts at 100 s and
                        // reaches its cutscene at 160 s is first stored with 60 s and NONE, and
                        // gets its winner here.
                        rounds[^1] = rounds[^1] with { WonBy = match.Played[^1].WonBy };
                        break;
                }
            }
            return new Played(match.Winner?.Role ?? PlayerRole.NONE, (world.Now - began).TotalMinutes, roams, rounds);
        }

        public static string Report(Played[] all)
        {
            double[] roams = [.. all.SelectMany(p => p.Roams).Order()];
            // The shortest time of each eighth shows how far the times are spread.
            int eighth = Math.Max(1, roams.Length / 8);
            // With 50 times, an eighth is 6, which gives nine groups, the last with only 2 times.
            // Since the times are sorted, the first of each group is its shortest.
            string spread = string.Join(" ", roams.Chunk(eighth).Select(some => $"{some[0]:0}"));
            IEnumerable<string> rounds =
                from played in all.SelectMany(p => p.Rounds)
                group played by played.Round into times
                let wonByGuards = times.Count(played => played.WonBy == PlayerRole.DEVIL) * 100 / times.Count()
                select $"{times.Key} {times.Count()} times, {times.Average(played => played.Seconds):0} s, guards {wonByGuards} %";
            return $"{all.Count(p => p.Winner == PlayerRole.NONE)} stuck, guards won {all.Count(p => p.Winner == PlayerRole.DEVIL)} of {all.Length}, " +
                $"{all.Average(p => p.Minutes):0.0} minutes, roamed {spread}; {string.Join("; ", rounds)}";
        }
    }
}
