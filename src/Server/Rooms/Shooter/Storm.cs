using System.Numerics;
using Protocol.Rooms;
using Timer = Protocol.Rooms.Acs.Timer;

namespace Server.Rooms.Shooter;

/// <summary>The circle that shrinks wave after wave; whoever stands outside loses health.</summary>
public sealed class Storm(ShooterMatch match, RoyaleRules.StormRules rules)
{
    /// <summary>So small a circle holds nobody, and is still drawn.</summary>
    const double kClosed = 0.01;

    int mWave = -1;
    bool mIsShrinking;
    bool mIsClosed;
    DateTimeOffset mChangesAt;
    DateTimeOffset mShrinksSince;
    DateTimeOffset mNextTick;
    Vector2 mFrom;
    Vector2 mTo;
    Vector2 mEnd;

    /// <summary>Seconds from the beginning to the last circle.</summary>
    public double Length => rules.Waves.Sum(w => w.Wait + w.Shrink);

    RoyaleRules.WaveRules Wave => rules.Waves[mWave];

    public void Begin()
    {
        Maps.MapStorm storm = match.Map.Storm ?? throw new InvalidDataException(match.Map.Name + " has no storm");
        mTo = storm.At;
        mNextTick = match.Now;
        mEnd = storm.Ends[match.Room.World.Chance.Next(storm.Ends.Length)];
        NextWave();
    }

    /// <summary>Time is up: nobody is safe any more, or two who hold out in the last circle would never end the match.</summary>
    public void Close()
    {
        if (match.HasEnded) return;
        mIsClosed = true;
        match.State.Change<StormComp>(match.Room.Game, Types.STORM, circle => (circle.StartingRadius, circle.Speed) = (kClosed, 0));
    }

    public void Step()
    {
        if (mWave < 0) return;
        if (match.Now >= mChangesAt)
        {
            if (!mIsShrinking) Shrink();
            else if (mWave < rules.Waves.Length - 1) NextWave();
        }
        if (match.Now < mNextTick) return;
        // A step that came late hurts for the whole time.
        double seconds = rules.Tick + Math.Min((match.Now - mNextTick).TotalSeconds, 5);
        mNextTick = match.Now + TimeSpan.FromSeconds(rules.Tick);
        (Vector2 centre, double radius) = Circle();
        // Where it takes the last of several squads at once, the healthiest of them has held out longest.
        foreach (Fighter fighter in match.Fighters.OrderBy(f => f.Health).ToList())
            if (mIsClosed || Vector2.Distance(fighter.Position, centre) > radius)
                match.Combat.Hurt(fighter, (int)(Wave.DamagePerSecond * seconds), null, PlayerHealth.Type.Storm);
    }

    /// <summary>Whether a place lies inside the circle; before the first one there is none.</summary>
    public bool Spares(Vector2 place) => mWave >= 0 && Circle() is var (centre, radius) && Vector2.Distance(centre, place) < radius;

    /// <summary>Where it is safe now: the same smooth curve that the players see.</summary>
    public (Vector2 Centre, double Radius) Circle()
    {
        if (!mIsShrinking) return (mFrom, Wave.From);
        float way = StormComp.WayAfter((float)((match.Now - mShrinksSince).TotalSeconds / Wave.Shrink));
        return (Vector2.Lerp(mFrom, mTo, way), Wave.From - Wave.Speed * Wave.Shrink * way);
    }

    /// <summary>The pause before a wave, in which the players see where it goes.</summary>
    void NextWave()
    {
        mWave++;
        mIsShrinking = false;
        mFrom = mTo;
        // The next circle lies within this one and ends at the drawn place.
        Vector2 way = mEnd - mFrom;
        float most = (float)(Wave.From - Wave.To);
        mTo = way.Length() <= most ? mEnd : mFrom + Vector2.Normalize(way) * most;
        mChangesAt = match.Now + TimeSpan.FromSeconds(Wave.Wait);
        match.State.Set(match.Room.Game, Types.STORM, new StormComp
        {
            Id = "c1",
            StartingRadius = Wave.From,
            WaveNumber = mWave + 1,
            TotalWaves = rules.Waves.Length,
            Damage = Wave.DamagePerSecond,
            Speed = Wave.Speed,
            StartingCenterX = Thousandths.From(mFrom.X),
            StartingCenterY = Thousandths.From(mFrom.Y),
            CenterX = Thousandths.From(mTo.X),
            CenterY = Thousandths.From(mTo.Y),
        });
        // How far the next circle shrinks follows from how long it will: this one does not run yet.
        match.State.Set(match.Room.Game, Types.TIMER, new Timer { TimeFull = (int)(Wave.Shrink * 1000) }, Ids.STORM_WAVE_TIMER);
        match.Room.StartTimer(match.Room.Game, Ids.STORM_COOLDOWN_TIMER, Wave.Wait);
    }

    void Shrink()
    {
        mIsShrinking = true;
        mShrinksSince = match.Now;
        mChangesAt = match.Now + TimeSpan.FromSeconds(Wave.Shrink);
        match.State.Drop(match.Room.Game, Types.TIMER, Ids.STORM_COOLDOWN_TIMER);
        match.Room.StartTimer(match.Room.Game, Ids.STORM_WAVE_TIMER, Wave.Shrink);
    }
}
