using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>Everybody runs while the doll sings; whoever moves while it looks is out.</summary>
public sealed class DollRound(IRoundHost host, IEnumerable<Contestant> players) : Round(host, players, SquidGameType.RED_LIGHT_GREEN_LIGHT)
{
    /// <summary>His last step may come a moment late.</summary>
    const double kLate = 0.3;
    const float kLineWidth = 0.3f, kSlack = 0.1f, kBehind = 0.7f;

    readonly List<(double At, DollStatus Status)> mSong = [];
    readonly Dictionary<Contestant, Runner> mBots = [];

    /// <summary>Where somebody has told last that he is, when, and when he had told of another place before.</summary>
    readonly Dictionary<Contestant, (float X, double At, double Before)> mTold = [];

    /// <summary>Where everybody was when its song began, and when that was.</summary>
    readonly Dictionary<Contestant, float> mSangAt = [];
    double mSangSince;

    /// <summary>So far somebody may yet be told to have come while it looks: whoever is heard beyond has moved.</summary>
    readonly Dictionary<Contestant, float> mMayReach = [];

    /// <summary>Newcomers whom it let off, and in which phase: each of them once.</summary>
    readonly Dictionary<Contestant, int> mWarned = [];
    int mPhase = -1;
    int mDollSong;

    RoundRules.DollRules Rules => Host.Rounds.Doll;
    ContestantRules.DollRules Bots => Host.Bots.Doll;
    DollStatus Status => mPhase < 0 ? DollStatus.NONE : mSong[mPhase].Status;

    /// <summary>A step covers this way, and as long as he taps he keeps its first haste.</summary>
    float Speed => 2 * Rules.Step * (float)(Room.Settings.DevilVision / Room.Settings.PumbleVision);

    /// <summary>So far his last step slides on.</summary>
    float Slide => Rules.MoveAllowed + kSlack;

    public override void PutAtStart()
    {
        mDollSong = Chance.Next(Rules.Songs);
        for (double at = 0; at < Seconds + 10;)
        {
            mSong.Add((at, DollStatus.SINGING));
            // The first song is a long one: nobody shall be out before he has found his legs.
            mSong.Add((at += at == 0 ? Rules.Sing.Max() : Rules.Sing[Chance.Next(Rules.Sing.Length)], DollStatus.TURN_TO_SCAN));
            mSong.Add((at += Rules.Turn, DollStatus.SCANNING));
            mSong.Add((at += Between(Rules.Scan), DollStatus.TURN_TO_SING));
            at += Rules.Turn;
        }
        Vector2 top = Spot("SpawnTopPoint"), bottom = Spot("SpawnBottomPoint");
        foreach (var (place, who) in Players.Index())
        {
            Vector2 at = Vector2.Lerp(top, bottom, (place + 1f) / (Players.Count + 1));
            // A row would be too crowded: every other one stands a step behind.
            if (who.IsBot && place % 2 > 0) at.X -= kBehind;
            who.Stand(at, Pose.Stands);
            if (who.IsBot) mBots[who] = new Runner { Speed = Speed * (float)Between(Bots.Speed) };
        }
    }

    public override void Step()
    {
        while (mPhase + 1 < mSong.Count && Passed >= mSong[mPhase + 1].At)
        {
            mPhase++;
            Turned();
        }
        foreach (Contestant who in Running)
            if (!mTold.TryGetValue(who, out var last) || last.X != who.Place.X) mTold[who] = (who.Place.X, Passed, last.At);
        foreach (var (bot, runner) in mBots)
            if (bot.IsIn && !bot.HasPassed) Run(bot, runner);
        if (Status != DollStatus.SCANNING || Passed < mSong[mPhase].At + kLate) return;
        foreach (Contestant who in Running.ToList())
        {
            if (!mMayReach.TryGetValue(who, out float most)) mMayReach[who] = who.Place.X + Slide + Speed * (float)HeldBack(who);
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

    /// <summary>Who is new to the playground shall not be out of all its games at the first look.</summary>
    bool IsLetOff(Contestant who)
    {
        if (mWarned.TryGetValue(who, out int phase)) return phase == mPhase;
        if (who.IsBot || Room.Plan.Mode != GameMode.SQUID_ROYALE) return false;
        if (who.Seat.Account.Played(GameMode.SQUID_ROYALE) >= Rules.WarnsNewcomers) return false;
        mWarned[who] = mPhase;
        Room.Tell(who.Seat, RoomHandleCommands.TASK_FAILED, WithTask(new KeyValues(2)), null);
        return true;
    }

    /// <summary>Seconds of which his line may have told nothing yet: his last word may have been late itself, so they count from the one before.</summary>
    double HeldBack(Contestant who)
    {
        if (who.IsBot) return 0;
        double run = (who.Place.X - mSangAt[who]) / Speed, rested = Math.Max(0, Passed - mSangSince - run);
        return Math.Min(rested, Math.Min(Passed - mTold[who].Before, World.Line.Pause));
    }

    public override bool LetsMove(Contestant who, Position to) => who.HasPassed
        ? to.GetPosX() >= Spot("EndLine").X - kLineWidth && to.GetPosX() <= Spot("EndPlayerPosX").X + 1
        : to.GetPosX() >= who.Place.X - kSlack && who.Seat.Walks([who.Place, who.Place with { X = to.GetPosX() }], to, Speed);

    protected override bool HasDone(Contestant who) => who.Place.X >= Spot("EndLine").X - kLineWidth;

    public override void Describe(KeyValues game) => game.PutObject(Game.SQUID_DATA, new KeyValues(2)
        .PutInt(SquidGameData.DOLL_SONG, mDollSong)
        .PutObjects(SquidGameData.DOLL_DATA, mSong.Select(s => new KeyValues(2)
            .PutLong(ResponseKeys.DOLL_SEQUENCE_TIME, (long)Math.Round(s.At * 1000)).PutByte(ResponseKeys.DOLL_SEQUENCE_STATUS, (byte)s.Status))));

    /// <summary>Where it puts nobody out to be seen it costs a step.</summary>
    void ThrowBack(Contestant who)
    {
        // his line still tells where he was seen: that is no new step
        mMayReach[who] = who.Place.X + Slide;
        who.Stand(who.Place with { X = Math.Max(Spot("SpawnTopPoint").X - kBehind, who.Place.X - Rules.ThrownBack) }, Pose.Shocked);
    }

    void Turned()
    {
        mMayReach.Clear();
        if (Status == DollStatus.SINGING)
        {
            mSangSince = Passed;
            foreach (Contestant who in Players) mSangAt[who] = who.Place.X;
        }
        foreach (Runner runner in mBots.Values)
        {
            if (Status == DollStatus.SINGING) runner.Waits = Passed + Between(Bots.Starts);
            // Most stop with the song; now and then somebody takes a step too many.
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

    /// <summary>The legs and nerves of a bot.</summary>
    sealed class Runner
    {
        public float Speed { get; init; }

        /// <summary>When he notices that it sings, and when that it has stopped.</summary>
        public double Waits { get; set; }
        public double Stops { get; set; }
    }
}
