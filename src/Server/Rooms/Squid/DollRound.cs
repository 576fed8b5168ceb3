using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>The round in which everybody runs while a doll sings. Players who move while it looks are out.</summary>
public sealed class DollRound(IRoundHost host, IEnumerable<Contestant> players) : Round(host, players, SquidGameType.RED_LIGHT_GREEN_LIGHT)
{
    /// <summary>Seconds after the turn before the doll judges anybody, since a player's last step may arrive late.</summary>
    const double kJudgingDelay = 0.3;
    /// <summary>
    /// Tolerance at the finish line, tolerance for positions, and distance between the two rows of bots at the start, in world units.
    /// </summary>
    const float kFinishTolerance = 0.3f, kTolerance = 0.1f, kRowDistance = 0.7f;

    /// <summary>The times at which the doll does something else, in seconds of the round.</summary>
    readonly List<(double At, DollStatus Status)> mPhases = [];
    readonly Dictionary<Contestant, Runner> mBots = [];

    /// <summary>Each player's last reported position, when it was reported, and when the position before it was.</summary>
    readonly Dictionary<Contestant, (float X, double At, double Before)> mReported = [];

    /// <summary>Each player's position when the present song began.</summary>
    readonly Dictionary<Contestant, float> mPositionAtSong = [];
    /// <summary>When the present song began, in seconds of the round.</summary>
    double mSongBegan;

    /// <summary>
    /// How far each player may still get while the doll looks, with steps that were made before. A player who is reported farther on has moved.
    /// </summary>
    readonly Dictionary<Contestant, float> mMaxPosition = [];

    /// <summary>New players whom the doll has let off, and in which phase. This happens only once to each.</summary>
    readonly Dictionary<Contestant, int> mWarned = [];
    int mPhase = -1;
    int mDollSong;

    RoundRules.DollRules Rules => Host.Rounds.Doll;
    ContestantRules.DollRules Bots => Host.Bots.Doll;
    DollStatus Status => mPhase < 0 ? DollStatus.NONE : mPhases[mPhase].Status;

    /// <summary>
    /// Highest speed of a runner, in world units per second. Each tap makes a step that slows down evenly, so a player who keeps tapping runs at its
    /// initial speed. The settings contain a factor for the step's length as `DevilVision`, and its duration in seconds as `PumbleVision`.
    /// </summary>
    float Speed => 2 * Rules.Step * (float)(Room.Settings.DevilVision / Room.Settings.PumbleVision);

    /// <summary>How far a player's last step may still slide, in world units.</summary>
    float Slide => Rules.MoveAllowed + kTolerance;

    public override void PutAtStart()
    {
        mDollSong = Chance.Next(Rules.Songs);
        for (double at = 0; at < Seconds + 10;)
        {
            mPhases.Add((at, DollStatus.SINGING));
            // The first song is a long one, so that nobody is out before they are used to the controls.
            mPhases.Add((at += at == 0 ? Rules.Sing.Max() : Rules.Sing[Chance.Next(Rules.Sing.Length)], DollStatus.TURN_TO_SCAN));
            mPhases.Add((at += Rules.Turn, DollStatus.SCANNING));
            mPhases.Add((at += Between(Rules.Scan), DollStatus.TURN_TO_SING));
            at += Rules.Turn;
        }
        Vector2 top = Spot("SpawnTopPoint"), bottom = Spot("SpawnBottomPoint");
        foreach (var (place, who) in Players.Index())
        {
            Vector2 at = Vector2.Lerp(top, bottom, (place + 1f) / (Players.Count + 1));
            // One row would be too crowded, so every other bot stands a step behind.
            if (who.IsBot && place % 2 > 0) at.X -= kRowDistance;
            who.Stand(at, Pose.Stands);
            if (who.IsBot) mBots[who] = new Runner { Speed = Speed * (float)Between(Bots.Speed) };
        }
    }

    public override void Step()
    {
        while (mPhase + 1 < mPhases.Count && Passed >= mPhases[mPhase + 1].At)
        {
            mPhase++;
            PhaseBegan();
        }
        foreach (Contestant who in Running)
            if (!mReported.TryGetValue(who, out var last) || last.X != who.Place.X) mReported[who] = (who.Place.X, Passed, last.At);
        foreach (var (bot, runner) in mBots)
            if (bot.IsIn && !bot.HasPassed) Run(bot, runner);
        if (Status != DollStatus.SCANNING || Passed < mPhases[mPhase].At + kJudgingDelay) return;
        foreach (Contestant who in Running.ToList())
        {
            if (!mMaxPosition.TryGetValue(who, out float most)) mMaxPosition[who] = who.Place.X + Slide + Speed * (float)HeldBack(who);
            else if (who.Place.X > most && !IsLetOff(who))
            {
                Host.Fail(who, KillReason.BYSELF);
                if (who.IsIn) ThrowBack(who);
            }
        }
    }

    protected override void GiveUp(Contestant who)
    {
        if (!IsLetOff(who)) base.GiveUp(who);
    }

    /// <summary>
    /// Whether the doll lets the player off with a warning. New players shouldn't be out of all the games the first time that the doll looks.
    /// </summary>
    bool IsLetOff(Contestant who)
    {
        if (mWarned.TryGetValue(who, out int phase)) return phase == mPhase;
        if (who.IsBot || Room.Plan.Mode != GameMode.SQUID_ROYALE) return false;
        if (who.Seat.Account.Played(GameMode.SQUID_ROYALE) >= Rules.WarnsNewcomers) return false;
        mWarned[who] = mPhase;
        Room.Tell(who.Seat, RoomHandleCommands.TASK_FAILED, WithTask(new KeyValues(2)), null);
        return true;
    }

    /// <summary>
    /// Seconds of running that the player's connection may not have reported yet. They are counted from the report before the last one, since the
    /// last one may have been late itself.
    /// </summary>
    double HeldBack(Contestant who)
    {
        if (who.IsBot) return 0;
        double run = (who.Place.X - mPositionAtSong[who]) / Speed, rested = Math.Max(0, Passed - mSongBegan - run);
        return Math.Min(rested, Math.Min(Passed - mReported[who].Before, World.Line.Pause));
    }

    public override bool LetsMove(Contestant who, Position to) => who.HasPassed
        ? to.GetPosX() >= Spot("EndLine").X - kFinishTolerance && to.GetPosX() <= Spot("EndPlayerPosX").X + 1
        : to.GetPosX() >= who.Place.X - kTolerance && who.Seat.Walks([who.Place, who.Place with { X = to.GetPosX() }], to, Speed);

    protected override bool HasDone(Contestant who) => who.Place.X >= Spot("EndLine").X - kFinishTolerance;

    public override void Describe(KeyValues game) => game.PutObject(Game.SQUID_DATA, new KeyValues(2)
        .PutInt(SquidGameData.DOLL_SONG, mDollSong)
        .PutObjects(SquidGameData.DOLL_DATA, mPhases.Select(s => new KeyValues(2)
            .PutLong(ResponseKeys.DOLL_SEQUENCE_TIME, (long)Math.Round(s.At * 1000)).PutByte(ResponseKeys.DOLL_SEQUENCE_STATUS, (byte)s.Status))));

    /// <summary>Throws a player back who was seen moving, where that eliminates nobody.</summary>
    void ThrowBack(Contestant who)
    {
        // The connection may report again where the player was seen, which isn't a new step.
        mMaxPosition[who] = who.Place.X + Slide;
        who.Stand(who.Place with { X = Math.Max(Spot("SpawnTopPoint").X - kRowDistance, who.Place.X - Rules.ThrownBack) }, Pose.Shocked);
    }

    void PhaseBegan()
    {
        mMaxPosition.Clear();
        if (Status == DollStatus.SINGING)
        {
            mSongBegan = Passed;
            foreach (Contestant who in Players) mPositionAtSong[who] = who.Place.X;
        }
        foreach (Runner runner in mBots.Values)
        {
            if (Status == DollStatus.SINGING) runner.Waits = Passed + Between(Bots.Starts);
            // Most bots stop with the song, but now and then one takes a step too many.
            if (Status == DollStatus.TURN_TO_SCAN)
                runner.Stops = Passed + (Chance.NextDouble() < Bots.StopsLate ? Rules.Turn + Between([0.5, 1]) : Chance.NextDouble() * Rules.Turn);
        }
    }

    void Run(Contestant bot, Runner runner)
    {
        bool isMoving = Status == DollStatus.SINGING ? Passed >= runner.Waits : Status is DollStatus.TURN_TO_SCAN or DollStatus.SCANNING
            && Passed < runner.Stops;
        Vector2 at = bot.Place;
        if (!isMoving)
        {
            if (bot.Seat.Position!.AnimationState != (byte)Pose.Stands) bot.Stand(at, Pose.Stands);
            return;
        }
        at.X += runner.Speed * (float)(RoomLoop.Step.TotalSeconds / Haste);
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

        /// <summary>When the bot notices that the doll sings, in seconds of the round.</summary>
        public double Waits { get; set; }
        /// <summary>When the bot stops running.</summary>
        public double Stops { get; set; }
    }
}
