using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>
/// The round in which players compete in pairs. Both throw a marble towards a flag, and the nearer marble wins the try. The player who wins more tries passes.
/// </summary>
public sealed class MarblesRound : Round
{
    /// <summary>Seconds after the end of a turn in which the player's throw may still arrive.</summary>
    const double kLastThrowDelay = 1;

    /// <summary>Range of the angles at which bots throw, in degrees. 90 is level, and smaller angles point upwards.</summary>
    static readonly double[] sBotAngles = [60, 90];

    readonly List<Duel> mDuels = [];

    public MarblesRound(IRoundHost host, IEnumerable<Contestant> players) : base(host, players, SquidGameType.MARBLES)
    {
        MapLayout ground = MapLayout.Load(Path.Combine(World.Content.Folder, "maps"), "MarbleGamemanager");
        Marble = ground.Marble!;
        ThrownFrom = ground.Objects.First(o => o.Name == "Throw").At.X;
        var (first, second) = Divide();
        for (int i = 0; i < Math.Max(first.Count, second.Count); i++)
        {
            var duel = new Duel($"m{i + 1}");
            if (i < first.Count) duel.Players.Add(first[i]);
            if (i < second.Count) duel.Players.Add(second[i]);
            mDuels.Add(duel);
        }
    }

    public override bool IsOver => mDuels.TrueForAll(d => d.IsOver);
    public MapMarble Marble { get; }

    /// <summary>X coordinate from which the distance of a marble is measured. The marble itself starts a little nearer to the flag.</summary>
    public float ThrownFrom { get; }
    RoundRules.MarbleRules Rules => Host.Rounds.Marbles;
    ContestantRules.MarbleRules Bots => Host.Bots.Marbles;
    bool HasBegun => Began != default;

    public override void PutAtStart()
    {
        foreach (var (index, duel) in mDuels.Index())
        {
            foreach (var (side, who) in duel.Players.Index())
            {
                who.Team = duel.Id;
                bool isLeft = side == 0;
                string spot = isLeft ? "trLeft" : "trRight";
                Vector2 place = Stage.Objects.FirstOrDefault(o => o.Name == spot && o.Index == index)?.At ?? default;
                who.Stand(InWorld(place), Pose.Stands, isLeft ? Direction.RIGHT : Direction.LEFT);
            }
            for (int i = 0; i < Rules.Tries; i++)
            {
                double target = Math.Round(Between(Rules.Target), 2);
                duel.Tries.Add(new Try(target));
            }
        }
    }

    public override void Begin()
    {
        base.Begin();
        foreach (Duel duel in mDuels)
        {
            // A player may have left before the round began, so that the other one has no opponent.
            duel.Players.RemoveAll(p => !p.IsIn);
            if (duel.Players.Count > 1) NextTurn(duel);
            else if (duel.Players.Count == 1) Decide(duel, duel.Players[0]);
        }
    }

    public override void Step()
    {
        foreach (Duel duel in mDuels)
        {
            if (duel.IsDecided || duel.Turn is not { } turn || Elapsed < duel.ContinuesAt) continue;
            switch (turn.State)
            {
                case TurnState.START: Throw(duel, turn, isByServer: true); break;
                case TurnState.THROWN:
                    turn.State = TurnState.LANDED;
                    duel.ContinuesAt = Elapsed + Rules.Next * BotTimeFactor;
                    Tell(duel, turn);
                    break;
                case TurnState.LANDED: NextTurn(duel); break;
            }
        }
    }

    public override bool Receive(Contestant sender, string command, KeyValues data)
    {
        if (command != RoomSendCommands.THROW_MARBLE) return base.Receive(sender, command, data);
        Duel? duel = mDuels.Find(d => d.Turn is { State: TurnState.START } t && t.By == sender);
        if (duel is null || duel.IsOver) return true;
        double force = data.GetDouble(TurnData.FORCE), angle = data.GetDouble(TurnData.ANGLE);
        if (!double.IsFinite(force) || !double.IsFinite(angle)) return true;
        duel.Turn!.Force = Math.Clamp(force, Rules.Force[0], Rules.Force[1]);
        duel.Turn.Angle = Math.Clamp(angle, Rules.Angle[0], Rules.Angle[1]);
        Throw(duel, duel.Turn, isByServer: false);
        return true;
    }

    /// <summary>Always false, since only the duels decide who passes.</summary>
    protected override bool HasDone(Contestant who) => false;

    /// <summary>Does nothing, since only the duels decide who fails.</summary>
    protected override void GiveUp(Contestant who)
    {
    }

    public override bool ReceiveMove(Contestant who, Position to) => ReceiveMoveIfDone(who, to);

    public override void Left(Contestant who)
    {
        // Before the round, nothing is decided yet. Begin lets a player without an opponent pass.
        if (!HasBegun) return;
        Duel? duel = mDuels.Find(d => d.Players.Contains(who));
        if (duel is null || duel.IsDecided) return;
        if (duel.Players.Find(p => p != who && p.IsIn) is { } other) Decide(duel, other);
    }

    /// <summary>Decides the duels that aren't finished. The player who leads wins, and in a tie chance decides.</summary>
    /// <returns>Seconds that clients need to show who has failed.</returns>
    public override double End(bool isTimeUp)
    {
        foreach (Duel duel in mDuels.Where(d => !d.IsDecided).ToList())
        {
            Contestant winner = duel.Players.OrderByDescending(duel.WinsOf).ThenBy(_ => Chance.Next()).First();
            Decide(duel, winner);
        }
        // If the round ends before its time is up, all losers have failed already.
        return isTimeUp ? Host.Rounds.Falls : 0;
    }

    public override void Describe(KeyValues game) => game.PutObjects(Game.TEAMS, mDuels.Select(Describe));

    /// <summary>Divides the players into two sides that play against each other.</summary>
    (List<Contestant> First, List<Contestant> Second) Divide()
    {
        List<Contestant> notGreen = [.. Players.Where(p => Host.SideOf(p) != Player.GREEN_TEAM).OrderBy(_ => Chance.Next())];
        List<Contestant> green = [.. Players.Except(notGreen)];
        if (green.Count > 0) return (notGreen, green);
        // Without two sides, the players are divided at random.
        int half = notGreen.Count / 2;
        return (notGreen[..half], notGreen[half..]);
    }

    void NextTurn(Duel duel)
    {
        Try currentTry = duel.Tries[duel.Current];
        bool haveAllThrown = currentTry.Turns.Count == duel.Players.Count;
        if (!haveAllThrown)
        {
            BeginTurn(duel, currentTry);
            return;
        }
        // If both marbles are equally near, the first throw wins.
        currentTry.WonBy = currentTry.Turns.MinBy(t => Math.Abs(t.Distance - currentTry.Target))!.By;
        int needed = duel.Tries.Count / 2 + 1;
        bool isLast = duel.Current == duel.Tries.Count - 1;
        if (isLast || duel.WinsOf(currentTry.WonBy) >= needed)
        {
            Decide(duel, duel.Players.MaxBy(duel.WinsOf)!);
            return;
        }
        duel.Current++;
        BeginTurn(duel, duel.Tries[duel.Current]);
    }

    void BeginTurn(Duel duel, Try currentTry)
    {
        // The players take turns in throwing first.
        int first = duel.Current % 2;
        int second = 1 - first;
        bool isFirstThrow = currentTry.Turns.Count == 0;
        var turn = new Turn(duel.Players[isFirstThrow ? first : second]);
        currentTry.Turns.Add(turn);
        duel.TurnEnds = Elapsed + Rules.Walk + Rules.Turn;
        if (turn.By.IsBot) duel.ContinuesAt = Elapsed + Rules.Walk + Between(Bots.Thinks) * BotTimeFactor;
        else duel.ContinuesAt = duel.TurnEnds + kLastThrowDelay;
        Tell(duel, turn);
    }

    void Throw(Duel duel, Turn turn, bool isByServer)
    {
        if (isByServer) Aim(turn, duel.Tries[duel.Current].Target);
        turn.Distance = Math.Round(Marble.At(turn.Force, turn.Angle, MapMarble.RollSeconds).X - ThrownFrom, 2);
        turn.State = TurnState.THROWN;
        turn.IsByServer = isByServer;
        duel.ContinuesAt = Elapsed + Rules.Land;
        Tell(duel, turn);
    }

    /// <summary>Aims for a bot, which misses by a little. For a player who hasn't thrown in time, the marble just drops.</summary>
    void Aim(Turn turn, double target)
    {
        turn.Force = 0;
        turn.Angle = Rules.Angle[0];
        if (!turn.By.IsBot) return;
        double error = Between(Bots.Error);
        bool isTooFar = Chance.Next(2) == 0;
        double aim = isTooFar ? target + error : target - error;
        turn.Angle = Between(sBotAngles);
        float startDistance = Marble.Start.X - ThrownFrom;
        float rollDistance = (float)aim - startDistance;
        turn.Force = Math.Clamp(Marble.ForceFor(rollDistance, turn.Angle), Rules.Force[0], Rules.Force[1]);
    }

    /// <summary>Decides a duel. The winner passes at once, and the loser fails after the winner has cheered.</summary>
    void Decide(Duel duel, Contestant winner)
    {
        duel.WonBy = winner;
        // The message always contains a turn, but a player without an opponent has had none.
        Tell(duel, duel.Turn ?? new Turn(winner));
        Pass(winner);
        double cheers = duel.Players.Count > 1 ? Rules.Cheers : 0;
        Room.Later.MoveOnAfter(cheers, () =>
        {
            duel.HasWinnerCheered = true;
            foreach (Contestant loser in duel.Players.Where(p => p != winner)) Lose(loser, KillReason.BYWINNER, winner);
        });
    }

    void Tell(Duel duel, Turn turn) => Room.Tell(RoomHandleCommands.TEAM_UPDATE,
        new KeyValues(capacity: 2).PutUtf(ResponseKeys.TASK_ID, duel.Id).PutObject(RoundData.TURNS, turn.Describe()),
        new KeyValues(capacity: 1).PutObjects(Game.TEAMS, [Describe(duel)]));

    KeyValues Describe(Duel duel)
    {
        KeyValues team = new KeyValues(capacity: 7).PutUtf(Team.ID, duel.Id).PutUtf(Team.WONBY, duel.WonBy?.Id ?? "")
            .PutTexts(Team.PLAYERS_IN_TEAM, [.. duel.Players.Select(p => p.Id)])
            .PutInt(Team.CURRENT_ROUND, duel.Current).PutInt(Team.TOTAL_ROUNDS, duel.Tries.Count)
            .PutObjects(Team.ROUNDS, duel.Tries.Select(t => t.Describe()));
        double elapsed = HasBegun ? Elapsed : 0;
        // Until the player can aim, the whole time for aiming is left.
        double left = Math.Clamp(duel.TurnEnds - elapsed, 0, Rules.Turn);
        var timers = new ClassicTimers();
        timers.Start(TimerType.TURN_TIMER, left, Now);
        return team.PutObjects(Team.TIMERS, timers.Describe(Now));
    }

    /// <summary>Two players against each other, or one without an opponent.</summary>
    sealed class Duel(string id)
    {
        public string Id { get; } = id;
        public List<Contestant> Players { get; } = [];
        public List<Try> Tries { get; } = [];

        /// <summary>Index of the current try.</summary>
        public int Current { get; set; }
        public Turn? Turn => Tries.Count > Current ? Tries[Current].Turns.LastOrDefault() : null;
        public Contestant? WonBy { get; set; }

        /// <summary>True once the winner has cheered. The loser fails at that moment.</summary>
        public bool HasWinnerCheered { get; set; }

        /// <summary>True if nobody of the duel is left in the match.</summary>
        bool IsDeserted => !Players.Exists(p => p.IsIn);

        /// <summary>True once there is a winner, or if nobody of the duel is left.</summary>
        public bool IsDecided => WonBy is not null || IsDeserted;

        /// <summary>True once the loser has failed, or if nobody of the duel is left.</summary>
        public bool IsOver => HasWinnerCheered || IsDeserted;

        /// <summary>When the duel continues by itself, in seconds of the round.</summary>
        public double ContinuesAt { get; set; }
        public double TurnEnds { get; set; }
        public int WinsOf(Contestant who) => Tries.Count(t => t.WonBy == who);
    }

    sealed class Try(double target)
    {
        public double Target { get; } = target;
        public List<Turn> Turns { get; } = [];
        public Contestant? WonBy { get; set; }

        public KeyValues Describe() => new KeyValues(capacity: 3)
            .PutUtf(RoundData.WONBY, WonBy?.Id ?? "")
            .PutDouble(RoundData.TARGET_DISTANCE, Target)
            .PutObjects(RoundData.TURNS, Turns.Select(turn => turn.Describe()));
    }

    sealed class Turn(Contestant by)
    {
        public Contestant By { get; } = by;
        public TurnState State { get; set; } = TurnState.START;
        public double Force { get; set; }
        public double Angle { get; set; }
        public double Distance { get; set; }
        public bool IsByServer { get; set; }

        public KeyValues Describe() => new KeyValues(capacity: 6).PutUtf(TurnData.PLAYER_ID, By.Id).PutByte(TurnData.TURN_STATE, (byte)State)
            .PutDouble(TurnData.FORCE, Force).PutDouble(TurnData.ANGLE, Angle)
            // Clients read the distance only once the marble has landed.
            .PutDouble(TurnData.THROWN_DISTANCE, State == TurnState.LANDED ? Distance : -1)
            .PutBool(TurnData.BY_SERVER, IsByServer);
    }
}
