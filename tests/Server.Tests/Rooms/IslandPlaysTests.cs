using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Squid;
using Server.Rooms.Squid.Island;
using Xunit.Abstractions;

namespace Server.Tests.Rooms;

/// <summary>Tests Playground Island in whole matches, with a clock that jumps from step to step.</summary>
public class IslandPlaysTests(ITestOutputHelper output)
{
    [LongFact]
    public void Of_two_hundred_matches_all_end_and_either_squad_wins_its_share()
    {
        Played[] all = [.. ParallelEnumerable.Range(1, 200).Select(seed => Played.Match(seed, seed % 2 == 0 ? "island" : "island5"))];
        string report = Played.Report(all);
        output.WriteLine(report);
        Assert.True(all.All(p => p.Winner != PlayerRole.NONE), report);
        Assert.True(all.Count(p => p.Winner == PlayerRole.DEVIL) is >= 80 and <= 120, report);
        Assert.True(all.SelectMany(p => p.Roams).Order().ElementAt(all.Sum(p => p.Roams.Count) / 2) is >= 60 and <= 120, report);
    }

    /// <summary>Among eleven bots, a player must matter, but not decide alone.</summary>
    [LongFact]
    public void The_squad_of_a_good_player_is_mostly_but_not_always_the_first_at_the_buzzer()
    {
        bool[] all = [.. ParallelEnumerable.Range(1, 200).Select(seed =>
        {
            var staged = new BotMatch(seed, "island");
            var me = new IslandGuest(staged.Match, staged.Room, Skill.Good);
            while (staged.Room.Status != GameStatus.MEETING_VOTING)
            {
                me.Step();
                staged.Step();
            }
            KeyValues state = new();
            staged.Match.Describe(staged.Room.Seats.First(), state);
            return state.GetObject(Game.SQUID_ISLAND_DATA)!.GetByte(SquidIslandData.VOTEBY) == (byte)me.Squad.Role;
        })];
        output.WriteLine($"first {all.Count(isFirst => isFirst)} times of {all.Length}");
        Assert.InRange(all.Count(isFirst => isFirst), 110, 150);
    }

    [LongFact]
    public void A_good_player_wins_about_two_of_three_matches_and_an_idle_one_of_three()
    {
        int good = MatchesWon(Skill.Good, "island"), idle = MatchesWon(Skill.Idle, "island");
        output.WriteLine($"won {good} times of 300 by a good player, {idle} by an idle one");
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
        return staged.Match.Winner == me.Squad;
    });

    [LongFact]
    public void One_player_helps_the_squad_in_the_tug_of_war_but_does_not_decide_it()
    {
        int eager = WonWith(taps: 7), idle = WonWith(taps: 0);
        output.WriteLine($"won {eager} times of 200 with an eager player, {idle} with an idle one");
        Assert.True(eager is >= 120 and <= 160 && idle is >= 50 and <= 95, $"{eager} and {idle}");
    }

    static int WonWith(double taps) =>
        ParallelEnumerable.Range(1, 200).Count(seed =>
        {
            var staged = new BotMatch(seed, "island");
            staged.World.FirstGame = SquidGameType.TUG_OF_WAR;
            Contestant me = staged.Match.Present.First();
            me.Seat.IsBot = false;
            while (staged.Match.Played.Count == 0)
            {
                staged.Step();
                if (staged.Room.Status == GameStatus.IN_PROGRESS && taps > 0)
                    staged.Match.Receive(me.Seat, RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA,
                        new KeyValues(1).PutDouble(PlayerBattleRoyaleData.TAP_RATE, taps));
            }
            return staged.Match.Played[0].WonBy == staged.Match.SquadOf(me).Role;
        });

    [Fact]
    public void Squads_land_apart_and_find_new_work_after_each_round_and_no_round_twice()
    {
        const float kBuzzerX = -1.5f;
        var staged = new BotMatch(seed: 5, "island");
        foreach (IslandSquad squad in staged.Match.Squads)
            Assert.All(squad.Members, member => Assert.Equal(squad.Role == PlayerRole.PUMBLE, member.Place.X < kBuzzerX));
        for (bool roamed = true; !staged.Match.HasEnded; roamed = staged.Match.IsRoaming)
        {
            staged.Step();
            if (staged.Match.IsRoaming && !roamed)
            {
                KeyValues state = new();
                staged.Match.Describe(staged.Room.Seats.First(), state);
                Assert.All(state.GetObject(Game.SQUID_ISLAND_DATA)!.GetObjects(SquidIslandData.ITEMS)!, item => Assert.False(item.GetBool(MapItem.COLLECTED)));
                Assert.All(staged.Match.Squads, squad => Assert.All(squad.Tasks, task => Assert.Equal((false, 0), (task.IsDone, task.Collected))));
            }
            if (staged.Room.Status != GameStatus.MEETING_VOTING || staged.Match.Played.Count == 0) continue;
            KeyValues again = new KeyValues(1).PutByte(Player.VOTED_FOR_GAME, (byte)staged.Match.Played[0].Round);
            foreach (Contestant player in staged.Match.Present) staged.Match.Receive(player.Seat, RoomSendCommands.VOTE, again);
        }
        Assert.True(staged.Match.Played.Count > 1);
        Assert.Distinct(staged.Match.Played.Select(played => played.Round));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void When_nobody_has_pressed_the_buzzer_the_squad_chooses_that_has_done_more(int squad)
    {
        var staged = new BotMatch(seed: 5, "island");
        while (!staged.Match.IsRoaming) staged.Step();
        IslandSquad better = staged.Match.Squads[squad];
        better.Tasks[0].IsDone = true;
        staged.Room.Timers.Stop(TimerType.STATUS_CHANGE_IN);
        while (staged.Room.Status != GameStatus.MEETING_VOTING) staged.Step();
        KeyValues state = new();
        staged.Match.Describe(staged.Room.Seats.First(), state);
        Assert.Equal((byte)better.Role, state.GetObject(Game.SQUID_ISLAND_DATA)!.GetByte(SquidIslandData.VOTEBY));
    }

    [Fact]
    public void A_vote_waits_no_longer_for_somebody_whose_line_breaks()
    {
        var staged = new BotMatch(seed: 5, "island");
        while (!staged.Match.IsRoaming) staged.Step();
        IslandSquad squad = staged.Match.Squads[0];
        foreach (Contestant member in squad.Members) member.Seat.BecomePerson();
        Contestant slow = squad.Members[0];
        staged.Match.Buzz(slow);
        while (staged.Room.Status != GameStatus.MEETING_VOTING) staged.Step();
        KeyValues round = new KeyValues(1).PutByte(Player.VOTED_FOR_GAME, (byte)SquidGameType.TUG_OF_WAR);
        foreach (Contestant member in squad.Members.Where(member => member != slow)) staged.Match.Receive(member.Seat, RoomSendCommands.VOTE, round);
        DateTimeOffset since = staged.World.Now;
        while ((staged.World.Now - since).TotalSeconds < 5) staged.Step();
        Assert.Equal(GameStatus.MEETING_VOTING, staged.Room.Status);
        slow.Seat.Visitor = null;
        staged.Match.CutOff(slow.Seat);
        while (staged.Room.Status == GameStatus.MEETING_VOTING) staged.Step();
        Assert.InRange((staged.World.Now - since).TotalSeconds, 5, 8);
    }

    [Fact]
    public void Nobody_hears_who_wants_which_round_before_the_vote_is_over()
    {
        var staged = new BotMatch(seed: 5, "island");
        while (!staged.Match.IsRoaming) staged.Step();
        staged.Match.Buzz(staged.Match.Present.First());
        int votes = 0;
        for (; staged.Room.Status != GameStatus.MEETING_VOTING_RESULTS; staged.Step()) votes = Math.Max(votes, CountShownVotes());
        Assert.Equal((0, true), (votes, CountShownVotes() > 0));

        int CountShownVotes()
        {
            KeyValues state = new();
            staged.Match.Describe(staged.Room.Seats.First(), state);
            KeyValues[] rounds = state.GetObject(Game.SQUID_ISLAND_DATA)!.GetObjects(SquidIslandData.GAMES_FOR_VOTE) ?? [];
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
            World = new RoomWorld(accounts, new ServerClock(1, mTime), content, seed);
            RoomPlan plan = World.Events.ByMode(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND)! with { Rules = rules };
            Room = new ClassicRoom(World, new RoomLoop(World), plan, "QUTEST", 1, isPublic: false);
            foreach (RoomPlayer person in accounts.GetBotsAsync().Result.Take(12)) Room.AddBot(person);
            Match = new IslandMatch(Room) { Bots = new IslandMatch(Room).Bots with { Hurry = 1 } };
            Room.Match = Match;
            Match.Begin();
        }

        public RoomWorld World { get; }
        public ClassicRoom Room { get; }
        public IslandMatch Match { get; }

        public void Step()
        {
            mTime.Jump(RoomLoop.Step);
            Room.Step();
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
            DateTimeOffset began = world.Now, since = began;
            List<double> roams = [];
            List<(SquidGameType, PlayerRole, double)> rounds = [];
            bool roamed = false;
            for (GameStatus last = GameStatus.NONE; !match.HasEnded && (world.Now - began).TotalMinutes < 40; last = room.Status)
            {
                staged.Step();
                if (roamed && !match.IsRoaming) roams.Add((world.Now - since).TotalSeconds);
                if (room.Status == GameStatus.IN_PROGRESS_CUTSCENE && last != room.Status)
                    rounds.Add((match.Kind, PlayerRole.NONE, (world.Now - since).TotalSeconds));
                if (room.Status == GameStatus.IN_PROGRESS_RESULT && last != room.Status) rounds[^1] = rounds[^1] with { Item2 = match.Played[^1].WonBy };
                bool hasBegunToRoam = match.IsRoaming && !roamed, hasBegunToPlay = room.Status == GameStatus.IN_PROGRESS && last != room.Status;
                if (hasBegunToRoam || hasBegunToPlay) since = world.Now;
                roamed = match.IsRoaming;
            }
            return new Played(match.Winner?.Role ?? PlayerRole.NONE, (world.Now - began).TotalMinutes, roams, rounds);
        }

        public static string Report(Played[] all)
        {
            var roams = all.SelectMany(p => p.Roams).Order().Chunk(Math.Max(1, all.Sum(p => p.Roams.Count) / 8)).Select(some => $"{some[0]:0}");
            return $"{all.Count(p => p.Winner == PlayerRole.NONE)} stuck, guards won {all.Count(p => p.Winner == PlayerRole.DEVIL)} of {all.Length}, " +
                $"{all.Average(p => p.Minutes):0.0} minutes, roamed {string.Join(" ", roams)}; " +
                string.Join("; ", all.SelectMany(p => p.Rounds).GroupBy(r => r.Round)
                    .Select(g => $"{g.Key} {g.Count()} times, {g.Average(r => r.Seconds):0} s, " +
                        $"guards {g.Count(r => r.WonBy == PlayerRole.DEVIL) * 100 / g.Count()} %"));
        }
    }
}
