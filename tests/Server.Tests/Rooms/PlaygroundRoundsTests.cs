using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Squid;

namespace Server.Tests.Rooms;

/// <summary>Tests what the rounds of The Playground accept from clients, and how they are decided.</summary>
public class PlaygroundRoundsTests
{
    /// <summary>Ids of the tasks that players report as done in a round.</summary>
    const string kDollTask = "sr.rg", kGlassTask = "sr.gb";

    [Fact]
    public void The_doll_catches_every_step_and_only_players_who_walk_to_the_finish_pass()
    {
        var yard = new Yard(people: 4);
        var round = new DollRound(yard, yard.Players);
        var runner = yard.Players[0];
        var claimant = yard.Players[1];
        var sleeper = yard.Players[2];
        var hasty = yard.Players[3];
        yard.Begin(round);
        var phases = SongOf(round);
        float claimantStopsAt = claimant.Place.X + 1;
        while (yard.Elapsed < round.Seconds && !round.IsOver)
        {
            yard.Step(round);
            bool sings = phases.Last(p => p.At <= yard.Elapsed).Status == DollStatus.SINGING;
            if (sings && !runner.HasPassed) Walk(runner, 0.05f);
            if (!hasty.HasPassed) Walk(hasty, 0.05f);
            // The claimant reports much longer steps than anybody can make. The room grants only a part of each, so the claimant is still far from the finish.
            if (claimant.Place.X < claimantStopsAt) Walk(claimant, 20);
            ReportDone(round, claimant, kDollTask);
            // Players can only report that they themselves are eliminated, so this doesn't harm the sleeper.
            round.Receive(claimant, RoomSendCommands.KILL, new KeyValues().PutUtf(RequestKeys.PLAYER_ID, sleeper.Id));
            ReportDone(round, runner, kDollTask);
        }
        Assert.Equal([(hasty.Id, KillReason.BYSELF)], yard.Failed);
        round.End(isTimeUp: true);
        Assert.Equal([runner], round.Through);
        Assert.Equal([(hasty.Id, KillReason.BYSELF), (claimant.Id, KillReason.BYTIME), (sleeper.Id, KillReason.BYTIME)], yard.Failed);

        void Walk(Contestant who, float way) => PlaygroundRoundsTests.Walk(round, who, way);
    }

    /// <summary>The client falls silent before the doll looks, and reports the rest of the way only afterwards.</summary>
    [Theory]
    [InlineData(1.4, true)]
    [InlineData(2.5, false)]
    public void A_distance_reported_late_counts_only_if_there_was_time_to_run_it(double secondsRun, bool isBelieved)
    {
        const double kSilentSeconds = 1.5, kReportDelay = 0.6;
        var yard = new Yard(people: 1);
        var (round, runner, _) = BeginAlone(yard);
        double lookTime = SongOf(round).First(phase => phase.Status == DollStatus.SCANNING).At;
        while (yard.Elapsed < lookTime - kSilentSeconds)
        {
            yard.Step(round);
            Walk(round, runner, 0.03f);
        }
        yard.Run(round, kSilentSeconds + kReportDelay);
        double distance = yard.MaxRunSpeed * secondsRun;
        // Sends several messages, since the room grants only a short run for each one (`Jitter`).
        for (int message = 0; message < 10; message++) Walk(round, runner, (float)(distance / 10));
        yard.Step(round);
        Assert.Equal(isBelieved, yard.Failed.Count == 0);
    }

    /// <summary>
    /// The client falls silent before the doll looks. Just after the doll has begun to look, the client reports the longest distance that a player can have run
    /// by then. So every further step is seen.
    /// </summary>
    [Fact]
    public void A_player_who_runs_on_after_the_song_is_caught_however_late_the_report_arrives()
    {
        const double kSilentSeconds = 2.5, kReportDelay = 0.25;
        var yard = new Yard(people: 1);
        var (round, runner, _) = BeginAlone(yard);
        float start = runner.Place.X;
        double lookTime = SongOf(round).First(phase => phase.Status == DollStatus.SCANNING).At;
        double reportTime = lookTime + kReportDelay;
        while (yard.Elapsed < lookTime + 1)
        {
            bool isSilent = yard.Elapsed > reportTime - kSilentSeconds && yard.Elapsed < reportTime;
            if (!isSilent) ReportPosition();
            yard.Step(round);
        }
        Assert.Single(yard.Failed);

        // Sends several messages, since the room grants only a short run for each one (`Jitter`).
        void ReportPosition()
        {
            for (int message = 0; message < 3; message++)
            {
                float unreported = start + yard.MaxRunSpeed * (float)yard.Elapsed - runner.Place.X;
                Walk(round, runner, Math.Min(yard.MaxRunSpeed, unreported));
            }
        }
    }

    /// <param name="eliminates">True as in The Playground, where players who are seen are eliminated; false as on the island, where they lose a step.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_stops_with_the_song_is_hardly_ever_caught_however_bad_the_connection(bool eliminates)
    {
        const int kConnections = 200, kMaxSeen = 4;
        int seen = 0;
        for (int connection = 0; connection < kConnections; connection++)
        {
            var yard = new Yard(people: 1, seed: connection) { Eliminates = eliminates };
            var (round, runner, doubts) = BeginAlone(yard);
            float start = runner.Place.X;
            IEnumerable<(double At, float Way)> sent = RunToSong(SongOf(round), yard.Rounds.Doll.Step);
            foreach (var (at, way) in BadLineTests.Deliver(sent, new Random(connection)))
            {
                while (yard.Elapsed < at) yard.Step(round);
                Walk(round, runner, start + way - runner.Place.X);
            }
            Assert.Empty(doubts);
            seen += yard.Failed.Count;
        }
        Assert.InRange(seen, 0, kMaxSeen);
    }

    /// <summary>
    /// Returns how far the player has come at each report of the client, and the time of the report. The player hears the song late, and reacts after a moment.
    /// Each tap is a step that slows down evenly.
    /// </summary>
    static IEnumerable<(double At, float Way)> RunToSong(List<(double At, DollStatus Status)> song, float step)
    {
        const double kDelay = 0.15, kReactionTime = 0.25, kTapInterval = 0.2, kReportInterval = 1 / 18.0, kSeconds = 40;
        float from = 0;
        // The player has just ended a step when the round begins.
        double tapped = -1;
        for (double now = 0; now < kSeconds; now += kReportInterval)
        {
            // A step takes a second.
            double secondsLeft = Math.Max(0, 1 - (now - tapped));
            float way = from + step * (float)(1 - secondsLeft * secondsLeft);
            DollStatus heard = song.FindLast(phase => phase.At <= now - kDelay - kReactionTime).Status;
            if (heard == DollStatus.SINGING && now - tapped > kTapInterval)
            {
                from = way;
                tapped = now;
            }
            yield return (now, way);
        }
    }

    /// <summary>
    /// Begins a round with one runner who has played before, because the doll would only warn a newcomer. The doubts are the reports that the room
    /// doesn't believe.
    /// </summary>
    static (DollRound Round, Contestant Runner, List<string> Doubts) BeginAlone(Yard yard)
    {
        var round = new DollRound(yard, yard.Players);
        Contestant runner = yard.Players[0];
        MakeRegular(yard, runner);
        List<string> doubts = [];
        yard.Room.World.Disbelieved = doubts.Add;
        yard.Begin(round);
        return (round, runner, doubts);
    }

    /// <summary>Gives a player so many played matches that they don't count as a newcomer.</summary>
    static void MakeRegular(Yard yard, Contestant who)
    {
        var statistics = (Dictionary<string, int>)who.Seat.Account.Statistics;
        statistics[Matches.PlayedOf(GameMode.SQUID_ROYALE)] = yard.Rounds.Doll.WarnsNewcomers;
    }

    /// <summary>Returns the phases of the doll's song, and when each begins, in seconds of the round.</summary>
    static List<(double At, DollStatus Status)> SongOf(DollRound round)
    {
        KeyValues song = new();
        round.Describe(song);
        KeyValues[] phases = song.GetObject(Game.SQUID_DATA)!.GetObjects(SquidGameData.DOLL_DATA)!;
        return [.. phases.Select(p => (p.GetLong(ResponseKeys.DOLL_SEQUENCE_TIME) / 1000.0, (DollStatus)p.GetByte(ResponseKeys.DOLL_SEQUENCE_STATUS)))];
    }

    /// <summary>Reports a step to the right or, if <paramref name="way"/> is negative, to the left. The round may refuse it.</summary>
    static void Walk(Round round, Contestant who, float way)
    {
        Position to = new(who.Place.X + way, who.Place.Y, ventId: null, hiddenAtId: null, Direction.RIGHT, animationState: 0);
        if (who.IsIn && round.ReceiveMove(who, to)) who.Seat.MoveTo(to);
    }

    [Fact]
    public void The_doll_warns_a_newcomer_once_before_eliminating_them()
    {
        var yard = new Yard(people: 3);
        var round = new DollRound(yard, yard.Players);
        var newcomer = yard.Players[0];
        var regular = yard.Players[1];
        MakeRegular(yard, regular);
        yard.Begin(round);
        while (yard.Failed.Count < 2 && yard.Elapsed < round.Seconds)
        {
            yard.Step(round);
            Walk(round, newcomer, 0.02f);
            Walk(round, regular, 0.02f);
        }
        Assert.Equal([regular.Id, newcomer.Id], yard.Failed.Select(fail => fail.Id));
    }

    /// <summary>The room and the client both throw the player back, but the client's reports arrive late.</summary>
    [Fact]
    public void On_the_island_a_player_seen_by_the_doll_only_loses_a_step()
    {
        const double kDelay = 0.3, kRunsOnSeconds = 0.5;
        const float kThrowSeconds = 0.5f;
        var yard = new Yard(people: 1) { Eliminates = false };
        var (round, runner, doubts) = BeginAlone(yard);
        var phases = SongOf(round);
        double[] lookTimes = [.. phases.Where(phase => phase.Status == DollStatus.SCANNING).Select(phase => phase.At)];
        double singsAgain = phases.First(phase => phase.Status == DollStatus.SINGING && phase.At > lookTimes[0]).At;
        double thrownFrom = lookTimes[0] + kRunsOnSeconds, thrownUntil = thrownFrom + kThrowSeconds;
        float step = yard.MaxRunSpeed * (float)RoomLoop.Step.TotalSeconds;
        float stepBack = yard.Rounds.Doll.ThrownBack * (float)RoomLoop.Step.TotalSeconds / kThrowSeconds;
        // Where the player is on their own client. The room learns it from the reports.
        float clientX = runner.Place.X;
        while (yard.Elapsed < singsAgain + 1)
        {
            yard.Step(round);
            clientX += ClientStepAt(yard.Elapsed - kDelay);
            ReportClientPosition();
        }
        Assert.Single(yard.Failed);
        Assert.Empty(doubts);
        Assert.Equal(clientX, runner.Place.X, 0.01f);

        // The last steps to the finish are reported only when the doll looks again.
        float finish = yard.StageOf(round.Kind).X + MapLayout.Load(GameFolders.Maps, "main_RLGL_Game_UI").Objects.First(thing => thing.Name == "EndLine").At.X;
        runner.Stand(runner.Place with { X = finish - 0.7f }, Pose.Walks);
        while (yard.Elapsed < lookTimes[1] + kDelay)
        {
            // The smallest step, since the room ignores reports of the same position.
            Walk(round, runner, 0.001f);
            yard.Step(round);
        }
        clientX = runner.Place.X;
        while (clientX < finish)
        {
            clientX += step;
            ReportClientPosition();
            yard.Step(round);
        }
        ReportDone(round, runner, kDollTask);
        Assert.True(runner.HasPassed);

        // The player runs on for a moment after the song, is thrown back, and then stands until the doll sings again.
        float ClientStepAt(double time)
        {
            if (time < thrownFrom || time > singsAgain) return step;
            return time < thrownUntil ? -stepBack : 0;
        }

        void ReportClientPosition() => Walk(round, runner, clientX - runner.Place.X);
    }

    [Fact]
    public void A_weak_pane_breaks_whether_the_fall_is_reported_or_not()
    {
        const double kJumpSeconds = 0.6;
        var yard = new Yard(people: 5);
        var round = new GlassRound(yard, yard.Players);
        var careful = yard.Players[0];
        var unlucky = yard.Players[1];
        var cheat = yard.Players[2];
        var follower = yard.Players[3];
        var late = yard.Players[4];
        yard.Begin(round);
        bool[] topHolds = [.. round.TopHolds];
        Assert.Contains("?", KnownPanes(round));
        for (int row = 0; row < topHolds.Length; row++)
        {
            string before = KnownPanes(round)[row];
            Jump(round, careful, row, isTop: topHolds[row]);
            if (row == 0) Jump(round, unlucky, row, isTop: !topHolds[row]);
            Jump(round, cheat, topHolds.Length - 1, isTop: topHolds[^1]);
            Assert.Equal(before, KnownPanes(round)[row]);
            yard.Run(round, 2);
            Assert.Equal(topHolds[row] ? "T" : "B", KnownPanes(round)[row]);
            ReportDone(round, cheat, kGlassTask);
            if (row < topHolds.Length - 1) ReportDone(round, careful, kGlassTask);
            Assert.False(careful.HasPassed);
        }
        ReportDone(round, careful, kGlassTask);
        Assert.Equal([careful], round.Through);

        // On the client, a jump ends a moment earlier than in the room.
        for (int row = 0; row < topHolds.Length; row++)
        {
            Jump(round, follower, row, isTop: topHolds[row]);
            yard.Run(round, kJumpSeconds);
        }
        ReportDone(round, follower, kGlassTask);
        Assert.Equal([careful, follower], round.Through);

        // Jumps that a slow connection reports all at once still take their time.
        for (int row = 0; row < topHolds.Length; row++) Jump(round, late, row, isTop: topHolds[row]);
        ReportDone(round, late, kGlassTask);
        yard.Run(round, topHolds.Length * kJumpSeconds);
        Assert.False(late.HasPassed);
        // The room checks only in its steps who has landed, so each jump may take a little longer.
        yard.Run(round, topHolds.Length * 0.2);
        Assert.Equal([careful, follower, late], round.Through);
        Assert.Equal([(unlucky.Id, KillReason.BYSELF)], yard.Failed);
    }

    [Fact]
    public void The_glass_bridge_does_not_wait_for_the_landing_of_a_player_who_has_left()
    {
        var yard = new Yard(people: 1, bots: 5);
        var round = new GlassRound(yard, yard.Players);
        Contestant leaver = yard.Players[0];
        yard.Begin(round);
        int row = 0;
        // Crosses the panes that are known from the beginning, and jumps onto the first unknown one.
        while (KnownPanes(round)[row] != "?")
        {
            Jump(round, leaver, row, round.TopHolds[row]);
            yard.Run(round, 0.8);
            row++;
        }
        Jump(round, leaver, row, isTop: true);
        leaver.HasLeft = true;
        // Time enough for the bots to cross.
        yard.Run(round, 75);
        Assert.True(round.IsOver);
    }

    /// <summary>The player looks at each pair of panes for a moment, and then waits for others to try an unknown one.</summary>
    /// <param name="patience">Seconds to wait before the player tries an unknown pane.</param>
    [Theory]
    [InlineData(1, 9)]
    [InlineData(1, 11)]
    [InlineData(80, 9)]
    [InlineData(80, 11)]
    public void Daring_and_patient_players_both_cross_the_glass_bridge_about_half_the_time(double patience, int bots)
    {
        Assert.InRange(Crossings(patience, bots), 35, 75);

        static int Crossings(double patience, int bots) => ParallelEnumerable.Range(1, 100).Count(seed =>
        {
            const double kWalkSeconds = 1.2, kLookSeconds = 1.5;
            var yard = new Yard(people: 1, bots, seed);
            var round = new GlassRound(yard, yard.Players);
            var me = yard.Players[0];
            var guess = new Random(seed);
            yard.Begin(round);
            double next = kWalkSeconds;
            int row = 0;
            while (!round.IsOver && yard.Elapsed < round.Seconds)
            {
                if (me.IsIn && yard.Elapsed >= next) GoOn();
                yard.Step(round);
            }
            return me.HasPassed;

            void GoOn()
            {
                string[] panes = KnownPanes(round);
                if (row == panes.Length)
                {
                    ReportDone(round, me, kGlassTask);
                    return;
                }
                bool isKnown = panes[row] != "?";
                if (!isKnown && yard.Elapsed <= next + patience) return;
                bool isTop = isKnown ? panes[row] == "T" : guess.Next(2) == 0;
                Jump(round, me, row, isTop);
                row++;
                next = yard.Elapsed + yard.Rounds.Glass.Jump + kLookSeconds;
            }
        });
    }

    /// <summary>Returns what clients know about each pair of panes: "T" if the upper one holds, "B" if the lower one does, "?" if that is still open.</summary>
    static string[] KnownPanes(GlassRound round)
    {
        KeyValues game = new();
        round.Describe(game);
        return game.GetObject(Game.SQUID_DATA)!.GetTexts(SquidGameData.BRIDGE_DATA)!;
    }

    static void Jump(GlassRound round, Contestant who, int row, bool isTop)
    {
        var jump = new PlayerCustomData { IsMoving = true, CellIndex = row, TileIndex = isTop ? 0 : 1 };
        round.Receive(who, RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA, new KeyValues().PutObject(RequestKeys.CUSTOM_DATA, jump.ToSFS()));
    }

    [Fact]
    public void Players_who_are_still_carving_pass_when_enough_biscuits_have_cracked()
    {
        var yard = new Yard(people: 3) { Places = 2 };
        var round = new CandyRound(yard, yard.Players);
        yard.Begin(round);
        Assert.False(round.IsOver);
        round.Receive(yard.Players[0], RoomSendCommands.FAIL_TASK, new KeyValues());
        Assert.True(round.IsOver);
        round.End(isTimeUp: false);
        Assert.Equal([0, 1, 1], yard.Players.Select(who => who.Passed));
    }

    [Fact]
    public void No_more_bots_pass_than_allowed_when_many_finish_at_once()
    {
        var yard = new Yard(people: 0, bots: 12) { Places = 4, IsHurried = true };
        // All bots are finished at the first step.
        yard.Bots = yard.Bots with { Hurry = 0.0001 };
        var round = new CandyRound(yard, yard.Players);
        yard.Begin(round);
        yard.Step(round);
        Assert.Equal(4, round.Through.Count());
    }

    [Fact]
    public void As_many_bots_crack_their_biscuits_as_the_rules_say()
    {
        double cracked = Enumerable.Range(1, 40).Average(seed =>
        {
            var yard = new Yard(people: 0, bots: 12, seed);
            var round = new CandyRound(yard, yard.Players);
            yard.Begin(round);
            while (!round.IsOver) yard.Step(round);
            return yard.Failed.Count / 12.0;
        });
        double meant = new GameContent(GameFolders.Content).Rules.Read<ContestantRules>().Bots.Candy.Fails;
        Assert.InRange(cracked, meant - 0.08, meant + 0.08);
    }

    [Fact]
    public void A_tug_of_war_among_bots_ends_within_30_seconds_if_players_wait()
    {
        var yard = new Yard(people: 0, bots: 4) { IsHurried = true };
        var round = new RopeRound(yard, yard.Players);
        yard.Begin(round);
        while (!round.IsOver) yard.Step(round);
        Assert.InRange(yard.Elapsed, 3, 30);
    }

    [Fact]
    public void Impossibly_fast_taps_give_no_advantage_in_the_tug_of_war()
    {
        var yard = new Yard(people: 2);
        var round = new RopeRound(yard, yard.Players);
        yard.Begin(round);
        // The room believes at most 8 taps per second, so both pull equally.
        for (int second = 0; second < 50; second++)
        {
            Tap(round, yard.Players[0], 15);
            Tap(round, yard.Players[1], 8);
            yard.Run(round, 1);
        }
        Assert.False(round.IsOver);
    }

    [Theory]
    [InlineData(double.NaN, 3, false)]
    [InlineData(double.PositiveInfinity, 3, false)]
    [InlineData(-9, 3, false)]
    [InlineData(6, 4, false)]
    [InlineData(6, 0, true)]
    public void The_tug_of_war_is_won_by_the_faster_player_or_the_last_one_left(double rate, double otherRate, bool otherLeaves)
    {
        var yard = new Yard(people: 2);
        var round = new RopeRound(yard, yard.Players);
        yard.Begin(round);
        if (otherLeaves) yard.Players[1].HasLeft = true;
        while (yard.Elapsed < round.Seconds && !round.IsOver)
        {
            yard.Run(round, 0.5);
            foreach (var (who, taps) in yard.Players.Zip([rate, otherRate])) Tap(round, who, taps);
        }
        round.End(isTimeUp: false);
        // An impossible rate counts as none.
        bool isFaster = double.IsFinite(rate) && rate > otherRate;
        Contestant winner = isFaster ? yard.Players[0] : yard.Players[1];
        Assert.Equal([winner], round.Through);
    }

    /// <summary>A silent player must not pull much. Otherwise a slow player would help the team by disconnecting.</summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(5, false)]
    public void A_teammate_who_reports_no_taps_still_pulls_a_little_in_the_tug_of_war(double opponentTaps, bool teamWins)
    {
        var yard = new Yard(people: 3);
        var round = new RopeRound(yard, yard.Players);
        yard.Begin(round);
        while (yard.Elapsed < round.Seconds && !round.IsOver)
        {
            yard.Run(round, 0.5);
            // The first player pulls against the other two, and the last one reports no taps.
            Tap(round, yard.Players[0], opponentTaps);
            Tap(round, yard.Players[1], 6);
        }
        round.End(isTimeUp: false);
        Assert.Equal(teamWins ? yard.Players.Skip(1) : yard.Players.Take(1), round.Through);
    }

    static void Tap(RopeRound round, Contestant who, double rate) =>
        round.Receive(who, RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA, new KeyValues().PutDouble(PlayerBattleRoyaleData.TAP_RATE, rate));

    [Theory]
    [InlineData(0, Leaves.Never)]
    [InlineData(1, Leaves.Never)]
    [InlineData(0, Leaves.BeforeItBegins)]
    [InlineData(0, Leaves.DuringTurn)]
    public void The_nearer_marble_wins_and_so_does_a_player_whose_opponent_leaves(int better, Leaves leaves)
    {
        const double kAngle = 70;
        var yard = new Yard(people: 2);
        var round = new MarblesRound(yard, yard.Players);
        var good = yard.Players[better];
        var bad = yard.Players[1 - better];
        round.PutAtStart();
        if (leaves == Leaves.BeforeItBegins) Leave();
        yard.Begin(round, isPlaced: true);
        for (int i = 0; i < 1200 && !round.IsOver; i++)
        {
            if (leaves == Leaves.DuringTurn && i == 100) Leave();
            yard.Run(round, 0.1);
            KeyValues state = new();
            round.Describe(state);
            KeyValues team = state.GetObjects(Game.TEAMS)![0];
            KeyValues current = team.GetObjects(Team.ROUNDS)![team.GetInt(Team.CURRENT_ROUND)];
            double target = current.GetDouble(RoundData.TARGET_DISTANCE);
            float startDistance = round.Marble.Start.X - round.ThrownFrom;
            float rollDistance = (float)target - startDistance;
            Throw(good, round.Marble.ForceFor(rollDistance, kAngle));
            // The room ignores this throw, so the marble just falls down.
            Throw(bad, force: double.NaN);
        }
        Assert.True(round.IsOver);
        Assert.Equal([good], round.Through);
        Assert.Equal(1, good.Passed);
        // If nobody has left, both may walk about now. Otherwise the round has ended soon after the opponent left, which was after 10 s at the latest.
        if (leaves == Leaves.Never) Assert.All(yard.Players, who => Assert.True(round.ReceiveMove(who, who.Seat.Position!)));
        else Assert.True(yard.Elapsed < 15);

        void Leave()
        {
            bad.HasLeft = true;
            round.Left(bad);
        }

        void Throw(Contestant who, double force) => round.Receive(who, RoomSendCommands.THROW_MARBLE,
            new KeyValues().PutDouble(TurnData.FORCE, force).PutDouble(TurnData.ANGLE, kAngle));
    }

    [Fact]
    public void A_marble_that_is_not_thrown_falls_down_and_wins_nothing()
    {
        var yard = new Yard(people: 1, bots: 1);
        var round = new MarblesRound(yard, yard.Players);
        yard.Begin(round);
        while (!round.IsOver) yard.Step(round);
        KeyValues state = new();
        round.Describe(state);
        KeyValues[] tries = state.GetObjects(Game.TEAMS)![0].GetObjects(Team.ROUNDS)!;
        IEnumerable<KeyValues> turns = tries.SelectMany(one => one.GetObjects(RoundData.TURNS) ?? []);
        KeyValues[] dropped = [.. turns.Where(turn => turn.GetText(TurnData.PLAYER_ID) == yard.Players[0].Id)];
        // The bot has won the first two of three tries, which decides the round.
        Assert.Equal(2, dropped.Length);
        Assert.All(dropped, turn => Assert.InRange(turn.GetDouble(TurnData.THROWN_DISTANCE), -0.5, 1));
        Assert.Equal([yard.Players[1]], round.Through);
    }

    public enum Leaves
    {
        Never,
        BeforeItBegins,
        DuringTurn,
    }

    static void ReportDone(Round round, Contestant who, string task) =>
        round.Receive(who, RoomSendCommands.COMPLETE_TASK, new KeyValues().PutUtf(RequestKeys.TASK_ID, task));

    /// <summary>Runs a single round without a match, and records who fails in it.</summary>
    sealed class Yard : IRoundHost
    {
        readonly ManualTime mTime = new();
        DateTimeOffset mBegan;

        public Yard(int people, int bots = 0, int seed = 3)
        {
            var content = new GameContent(GameFolders.Content);
            var accounts = new TestAccounts(content);
            var world = new RoomWorld(accounts, new ServerClock(speed: 1, mTime), content, seed);
            RoomPlan plan = world.Events.ByMode(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE)!;
            Room = new ClassicRoom(world, new RoomLoop(world), plan, "QUTEST", number: 1, isPublic: false);
            Rounds = content.Rules.Read<RoundRules>();
            Bots = content.Rules.Read<ContestantRules>().Bots;
            Players = [.. accounts.GetBotsAsync().Result.Take(people + bots)
                .Select((person, i) => new Contestant(
                    new ClassicSeat
                    {
                        Account = person,
                        UserId = i + 1,
                        Number = (byte)(i + 1),
                        Spawn = i,
                        IsBot = i >= people,
                        Walker = new WalkLimit(world),
                    }))];
        }

        public List<Contestant> Players { get; }
        public List<(string Id, KillReason Reason)> Failed { get; } = [];

        /// <summary>Seconds since the round began.</summary>
        public double Elapsed => (Room.World.Now - mBegan).TotalSeconds;
        public ClassicRoom Room { get; }
        public float WalkSpeed => 6;
        public RoundRules Rounds { get; }

        /// <summary>Highest speed of a player while the doll sings, in world units per second.</summary>
        public float MaxRunSpeed => 2 * Rounds.Doll.Step;
        public ContestantRules.BotRules Bots { get; set; }
        public int Places { get; init; } = 99;

        /// <summary>True if players who fail are eliminated, as in The Playground.</summary>
        public bool Eliminates { get; init; } = true;
        public bool IsHurried { get; set; }

        public Vector2 StageOf(SquidGameType round) => new(300, -50);

        /// <summary>The first player is against all others.</summary>
        public string? SideOf(Contestant who) => who == Players[0] ? "1" : "2";

        public void Fail(Contestant who, KillReason reason, Contestant? by = null)
        {
            if (!who.IsIn) return;
            Failed.Add((who.Id, reason));
            if (Eliminates) who.GoOut(SquidGameType.NONE, number: 1, Room.World.Now);
        }

        public void Pass(Contestant who)
        {
        }

        public void Begin(Round round, bool isPlaced = false)
        {
            if (!isPlaced) round.PutAtStart();
            mBegan = Room.World.Now;
            round.Begin();
        }

        public void Step(Round round)
        {
            mTime.Jump(RoomLoop.Step);
            Room.Step();
            round.Step();
        }

        public void Run(Round round, double seconds)
        {
            double end = Elapsed + seconds;
            while (Elapsed < end) Step(round);
        }
    }
}
