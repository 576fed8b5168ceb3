using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>The round in which everybody runs while a doll sings. Players who move while it looks are out or, on the island, thrown back.</summary>
public sealed class DollRound(IRoundHost host, IEnumerable<Contestant> players) : Round(host, players, SquidGameType.RED_LIGHT_GREEN_LIGHT)
{
    /// <summary>
    /// Seconds that the doll waits after it has turned round before it judges anybody, since the report of a player's last step may arrive late.
    /// </summary>
    const double kJudgingDelay = 0.3;

    /// <summary>Distance to the finish line within which a player counts as having reached it, in world units.</summary>
    const float kFinishTolerance = 0.3f;

    /// <summary>Distance by which players who have passed may go beyond the place where they are meant to stop, in world units.</summary>
    const float kStopTolerance = 1;

    /// <summary>Distance by which a reported position may be wrong, in world units.</summary>
    const float kTolerance = 0.1f;

    /// <summary>Distance between the two rows of bots at the start, in world units.</summary>
    const float kRowDistance = 0.7f;

    /// <summary>
    /// Seconds beyond the end of the round for which the doll's phases are planned, since clients derive the length of a phase from the start of the next.
    /// </summary>
    const double kExtraPlannedTime = 10;

    /// <summary>Shortest and longest time for which a bot that stops too late runs on after the doll has turned, in seconds.</summary>
    static readonly double[] sLateStop = [0.5, 1];

    /// <summary>What the doll does, and from when, in seconds of the round.</summary>
    readonly List<(double At, DollStatus Status)> mPhases = [];
    readonly Dictionary<Contestant, Runner> mBots = [];

    /// <summary>Each player's last reported position, when it was reported, and when the position before it was reported.</summary>
    readonly Dictionary<Contestant, (float X, double At, double Before)> mReported = [];

    /// <summary>Each player's position when the present song began.</summary>
    readonly Dictionary<Contestant, float> mPositionAtSong = [];
    /// <summary>When the present song began, in seconds of the round.</summary>
    double mSongBegan;

    /// <summary>
    /// Farthest position to which each player's earlier steps can still carry them while the doll looks. A player who gets farther has moved.
    /// </summary>
    readonly Dictionary<Contestant, float> mMaxPosition = [];

    /// <summary>New players whom the doll has let off in this round, and in which phase.</summary>
    readonly Dictionary<Contestant, int> mWarned = [];

    /// <summary>Index of the present phase in <see cref="mPhases"/>; -1 before the round begins.</summary>
    int mPhase = -1;
    int mDollSong;

    RoundRules.DollRules Rules => Host.Rounds.Doll;
    ContestantRules.DollRules Bots => Host.Bots.Doll;
    DollStatus Status => mPhase < 0 ? DollStatus.NONE : mPhases[mPhase].Status;

    /// <summary>
    /// Highest speed of a runner, in world units per second. Each tap makes a step that slows down evenly, so a player who keeps tapping runs at the
    /// initial speed of a step, which is twice its average. The settings contain a factor for the step's length as `DevilVision`, and its duration in
    /// seconds as `PumbleVision`.
    /// </summary>
    float Speed => 2 * Rules.Step * (float)(Room.Settings.DevilVision / Room.Settings.PumbleVision);

    /// <summary>How far a player's last step may still slide, in world units.</summary>
    float Slide => Rules.MoveAllowed + kTolerance;

    public override void PutAtStart()
    {
        mDollSong = Chance.Next(Rules.Songs);
        PlanPhases();
        Vector2 top = Spot("SpawnTopPoint"), bottom = Spot("SpawnBottomPoint");
        foreach (var (place, who) in Players.Index())
        {
            Vector2 at = Vector2.Lerp(top, bottom, (place + 1f) / (Players.Count + 1));
            // One row would be too crowded, so bots at every other place stand a step behind.
            if (who.IsBot && place % 2 > 0) at.X -= kRowDistance;
            who.Stand(at, Pose.Stands);
            if (who.IsBot) mBots[who] = new Runner { Speed = Speed * (float)Between(Bots.Speed) };
        }
    }

    void PlanPhases()
    {
        double time = 0;
        while (time < Seconds + kExtraPlannedTime)
        {
            // The first song is a long one, so that nobody is out before they are used to the controls.
            double song = time == 0 ? Rules.Sing.Max() : Rules.Sing[Chance.Next(Rules.Sing.Length)];
            mPhases.Add((time, DollStatus.SINGING));
            time += song;
            mPhases.Add((time, DollStatus.TURN_TO_SCAN));
            time += Rules.Turn;
            mPhases.Add((time, DollStatus.SCANNING));
            time += Between(Rules.Scan);
            mPhases.Add((time, DollStatus.TURN_TO_SING));
            time += Rules.Turn;
        }
    }

    public override void Step()
    {
        while (mPhase + 1 < mPhases.Count && Elapsed >= mPhases[mPhase + 1].At)
        {
            mPhase++;
            PhaseBegan();
        }
        foreach (Contestant who in Running) NotePosition(who);
        foreach (var (bot, runner) in mBots)
            if (bot.IsIn && !bot.HasPassed) Run(bot, runner);
        bool isJudging = Status == DollStatus.SCANNING && Elapsed >= mPhases[mPhase].At + kJudgingDelay;
        if (!isJudging) return;
        foreach (Contestant who in Running.ToList()) Judge(who);
    }

    /// <summary>Notes the player's position and the time of the report, if the position has changed since the last step.</summary>
    void NotePosition(Contestant who)
    {
        bool isKnown = mReported.TryGetValue(who, out var last);
        if (!isKnown || last.X != who.Place.X) mReported[who] = (who.Place.X, Elapsed, last.At);
    }

    /// <summary>Lets the player fail if they have moved while the doll looks.</summary>
    void Judge(Contestant who)
    {
        if (!mMaxPosition.TryGetValue(who, out float farthest))
        {
            // The first look only notes how far earlier steps may still carry the player.
            mMaxPosition[who] = who.Place.X + Slide + Speed * (float)UnreportedRun(who);
            return;
        }
        bool hasMoved = who.Place.X > farthest;
        if (!hasMoved) return;
        bool isLetOff = LetOff(who);
        if (isLetOff) return;
        EliminateOnPlayground(who, KillReason.BYSELF);
        // On the island, the player is still in.
        if (who.IsIn) ThrowBack(who);
    }

    /// <summary>Called when a client reports that its player moved while the doll looked.</summary>
    protected override void GiveUp(Contestant who)
    {
        bool isLetOff = LetOff(who);
        if (!isLetOff) base.GiveUp(who);
    }

    /// <summary>
    /// Lets a new player off with a warning, but only once in a match, so that nobody is out of all the games the first time that the doll looks. Returns
    /// false if the player isn't let off.
    /// </summary>
    bool LetOff(Contestant who)
    {
        // The warning holds until the doll turns away.
        if (mWarned.TryGetValue(who, out int phase)) return phase == mPhase;
        // On the island, players need no warning: the doll throws them back instead of eliminating them.
        if (who.IsBot || Room.Plan.Mode != GameMode.SQUID_ROYALE) return false;
        if (who.Seat.Account.Played(GameMode.SQUID_ROYALE) >= Rules.WarnsNewcomers) return false;
        mWarned[who] = mPhase;
        Room.Tell(who.Seat, RoomHandleCommands.TASK_FAILED, WithTask(new KeyValues(capacity: 2)), game: null);
        return true;
    }

    /// <summary>Longest time in seconds for which the player may have run without the server knowing it yet.</summary>
    double UnreportedRun(Contestant who)
    {
        if (who.IsBot) return 0;
        // At most, the player has run ever since the song began. The reported position already contains a part of that.
        double reportedRun = (who.Place.X - mPositionAtSong[who]) / Speed;
        double longestMissingRun = Math.Max(0, Elapsed - mSongBegan - reportedRun);
        // The last report may have been late itself, so the delay is counted from the one before. The server excuses no more than Line.Pause.
        double longestDelay = Math.Min(Elapsed - mReported[who].Before, World.Line.Pause);
        return Math.Min(longestMissingRun, longestDelay);
    }

    public override bool ReceiveMove(Contestant who, Position to)
    {
        float x = to.GetPosX();
        // The client lets players who have passed walk on to a place behind the finish line.
        if (who.HasPassed) return x >= Spot("EndLine").X - kFinishTolerance && x <= Spot("EndPlayerPosX").X + kStopTolerance;
        bool isForwards = x >= who.Place.X - kTolerance;
        if (!isForwards) return false;
        // Each client puts its own player into a lane near the middle, so only the distance towards the finish line is checked.
        Vector2 there = who.Place with { X = x };
        return who.Seat.WalkTowards([who.Place, there], to, Speed);
    }

    protected override bool HasDone(Contestant who) => who.Place.X >= Spot("EndLine").X - kFinishTolerance;

    public override void Describe(KeyValues game)
    {
        game.PutObject(Game.SQUID_DATA, new KeyValues(capacity: 2)
            .PutInt(SquidGameData.DOLL_SONG, mDollSong)
            .PutObjects(SquidGameData.DOLL_DATA, mPhases.Select(DescribePhase)));

        static KeyValues DescribePhase((double At, DollStatus Status) phase) => new KeyValues(capacity: 2)
            .PutLong(ResponseKeys.DOLL_SEQUENCE_TIME, (long)Math.Round(phase.At * 1000))
            .PutByte(ResponseKeys.DOLL_SEQUENCE_STATUS, (byte)phase.Status);
    }

    /// <summary>Throws back a player who was seen moving, in a mode where that eliminates nobody.</summary>
    void ThrowBack(Contestant who)
    {
        // Late messages may repeat the position at which the player was seen. That doesn't count as another movement.
        mMaxPosition[who] = who.Place.X + Slide;
        who.Stand(who.Place with { X = Math.Max(Spot("SpawnTopPoint").X - kRowDistance, who.Place.X - Rules.ThrownBack) }, Pose.Shocked);
    }

    void PhaseBegan()
    {
        mMaxPosition.Clear();
        if (Status == DollStatus.SINGING)
        {
            mSongBegan = Elapsed;
            foreach (Contestant who in Players) mPositionAtSong[who] = who.Place.X;
            foreach (Runner runner in mBots.Values) runner.StartsAt = Elapsed + Between(Bots.Starts);
        }
        else if (Status == DollStatus.TURN_TO_SCAN)
        {
            // Most bots stop with the song, but now and then one takes a step too many.
            foreach (Runner runner in mBots.Values)
            {
                bool isLate = Chance.NextDouble() < Bots.StopsLate;
                double delay = isLate ? Rules.Turn + Between(sLateStop) : Chance.NextDouble() * Rules.Turn;
                runner.StopsAt = Elapsed + delay;
            }
        }
    }

    void Run(Contestant bot, Runner runner)
    {
        bool isMoving = Status switch
        {
            DollStatus.SINGING => Elapsed >= runner.StartsAt,
            DollStatus.TURN_TO_SCAN or DollStatus.SCANNING => Elapsed < runner.StopsAt,
            _ => false,
        };
        Vector2 at = bot.Place;
        if (!isMoving)
        {
            if (bot.Seat.Position!.AnimationState != (byte)Pose.Stands) bot.Stand(at, Pose.Stands);
            return;
        }
        // Bots that hurry take less time for the same distance, so they get farther in each step.
        at.X += runner.Speed * (float)(RoomLoop.Step.TotalSeconds / BotTimeFactor);
        if (at.X < Spot("EndLine").X) bot.Stand(at, Pose.Walks);
        else
        {
            bot.Stand(at with { X = Spot("EndPlayerPosX").X }, Pose.Cheers);
            Pass(bot);
        }
    }

    /// <summary>How a bot runs.</summary>
    sealed class Runner
    {
        public float Speed { get; init; }

        /// <summary>When the bot begins to run after the doll has begun to sing, in seconds of the round.</summary>
        public double StartsAt { get; set; }

        /// <summary>When the bot stops running, in seconds of the round.</summary>
        public double StopsAt { get; set; }
    }
}
