using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Party;

/// <summary>The party game "Floor is lava". A wheel turns over four floors. Players on the floors where it stops are zapped and out.</summary>
sealed class LavaGame(PartyMatch party, LavaRules rules) : PartyGame(party, "main_FloorLava_Game_UI")
{
    const int kShocked = (int)PlayerState.DevilPlayGroundShockFloor, kLands = (int)PlayerState.DevilPlayGroundAfterShockIn;
    const int kCheers = (int)PlayerState.DevilPlayGroundShockVictory;
    const double kShockSeconds = 0.65, kLandingSeconds = 0.9, kCheeringSeconds = 1.55;

    readonly List<LavaBot> mBots = [];
    Spin mSpin = new(new FloorIsLava());
    DateTimeOffset mSpunAt;

    /// <summary>Time until which the server still accepts steps after the freeze, since the connection may have delayed them.</summary>
    DateTimeOffset mLastStepsUntil;

    /// <summary>Angle in degrees at which the wheel stops in this wave, and starts in the next one.</summary>
    double mAngle;

    /// <summary>Number of the current wave, counted from 1; 0 before the first one.</summary>
    int mWave;

    /// <summary>True if only bots were left when the wave began. Its stages are shorter then.</summary>
    bool mIsShortWave;

    public override string Id => Ids.FIL_STATUS;
    public override double Ready => rules.Ready;
    protected override IReadOnlyDictionary<string, double> Stages => rules.Stages;
    DateTimeOffset Now => Party.Room.World.Now;

    /// <summary>Seconds for which the wheel turns.</summary>
    double TurningTime => LengthOf(Statuses.FL_SPIN_STAGE) + LengthOf(Statuses.FL_COUNTDOWN_STAGE);
    bool CanWalk => Stage is Statuses.FL_SPIN_STAGE or Statuses.FL_COUNTDOWN_STAGE || (Stage == Statuses.FL_FREEZING_STAGE && Now < mLastStepsUntil);

    protected override double LengthOf(string stage)
    {
        if (mIsShortWave && rules.AmongBots.TryGetValue(stage, out double shorter)) return shorter;
        return base.LengthOf(stage);
    }

    public override void Prepare()
    {
        foreach (Guest guest in Party.Guests) PutAtStart(guest);
        foreach (Guest bot in Party.Guests.Where(g => g.Occupant.IsBot))
            mBots.Add(new LavaBot(bot, Map, Chance, Party.Bots.Fil, place => Party.Room.MoveTo(bot.Occupant, place)));
    }

    void PutAtStart(Guest guest) => PutAt(guest, SpotOf(guest, "SpawnPosTeam"), kIdle);

    public override void Begin() => NextWave();

    void NextWave()
    {
        LavaRules.Wave wave = rules.Waves[mWave];
        mWave++;
        Guest[] waiting = [.. Party.Guests.Where(g => g.IsOut)];
        Readmit(isLast: mWave == rules.Waves.Length, minPlayers: 1);
        foreach (Guest back in waiting.Where(g => !g.IsOut)) PutAtStart(back);
        mIsShortWave = IsAmongBots;
        int pattern = wave.Patterns[Chance.Next(wave.Patterns.Length)];
        int minTurns = wave.Turns[0], maxTurns = wave.Turns[1];
        int quarterTurns = Chance.Next(minTurns, maxTurns + 1);
        FloorIsLava spin = Spin.Calculate(mWave, rules.Waves.Length, pattern, mAngle, quarterTurns, TurningTime, rules.SpeedsUp, rules.SlowsDown);
        mAngle = spin.endAngle % 360;
        mSpin = new Spin(spin);
        Party.Room.State.Set(Party.Room.Game, Types.FLOORISLAVA, spin);
        Party.ClearRound();
        Enter(Statuses.FL_WAVE_OVERLAY, next: Statuses.FL_SPIN_STAGE, StartSpin);
    }

    void StartSpin()
    {
        mSpunAt = Now;
        mBots.ForEach(bot => bot.WakeUp());
        Enter(Statuses.FL_SPIN_STAGE, next: Statuses.FL_COUNTDOWN_STAGE, CountDown);

        void CountDown() => Enter(Statuses.FL_COUNTDOWN_STAGE, next: Statuses.FL_FREEZING_STAGE, Freeze);
    }

    void Freeze()
    {
        mLastStepsUntil = Now + TimeSpan.FromSeconds(rules.LastSteps);
        mBots.ForEach(bot => bot.Stop());
        Enter(Statuses.FL_FREEZING_STAGE, next: Statuses.FL_ELECTROCUTION_STAGE, Strike);
    }

    void Strike()
    {
        foreach (Guest guest in Living.ToList())
            if (mSpin.Hit.Contains(FloorOf(guest.Place))) Zap(guest);
        Enter(Statuses.FL_ELECTROCUTION_STAGE, next: Statuses.FL_RETURN_STAGE, Return);
    }

    void Zap(Guest guest)
    {
        PutOut(guest);
        // Connected players are moved by their own clients. Bots and disconnected players have no client, so the server moves them.
        if (!guest.IsAbsent) return;
        Vector2 spot = SpotOf(guest, kWaitingSpots);
        PutAt(guest, guest.Place, kShocked);
        Party.After(kShockSeconds, () => PutAt(guest, spot, kLands));
        Party.After(kShockSeconds + kLandingSeconds, () => PutAt(guest, spot, kIdle));
    }

    void Return()
    {
        foreach (Guest guest in Living)
        {
            Party.AddScore(guest, rules.Points);
            // The client of a connected player shows the cheer itself.
            if (!guest.IsAbsent) continue;
            PutAt(guest, guest.Place, kCheers);
            Party.After(kCheeringSeconds, () => PutAt(guest, guest.Place, kIdle));
        }
        Enter(Statuses.FL_RETURN_STAGE, next: Statuses.FL_WAVE_OVERLAY, () =>
        {
            if (mWave == rules.Waves.Length) Party.GameOver();
            else NextWave();
        });
    }

    public override void Step(float seconds)
    {
        if (!CanWalk) return;
        double passed = (Now - mSpunAt).TotalSeconds;
        double left = TurningTime - passed;
        List<Vector2> places = [.. Living.Select(g => g.Place)];
        foreach (LavaBot bot in mBots) bot.Step(seconds, Party.Rules.Walk.Speed, mSpin, passed, left, places);
    }

    public override Vector2 Follow(Guest guest, Vector2 from, Vector2 to)
    {
        if (guest.IsOut) return FollowAside(guest, from, to);
        return CanWalk ? Walk(guest, from, to) : from;
    }

    public override void Left(Guest guest) => mBots.RemoveAll(bot => bot.Guest == guest);

    /// <summary>Id of the floor at a place; -1 if there is none.</summary>
    int FloorOf(Vector2 place) => Map.Floors.FirstOrDefault(f => f.Shape.Contains(place))?.Id ?? -1;

    public override void CleanUp()
    {
        base.CleanUp();
        Party.Room.State.Drop(Party.Room.Game, Types.FLOORISLAVA);
    }
}
