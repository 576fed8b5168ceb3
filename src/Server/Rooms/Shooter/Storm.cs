using System.Numerics;
using Protocol.Rooms;
using Timer = Protocol.Rooms.Acs.Timer;

namespace Server.Rooms.Shooter;

/// <summary>The circle that shrinks wave after wave. Fighters outside lose health.</summary>
public sealed class Storm(ShooterMatch match, RoyaleRules.StormRules rules)
{
    /// <summary>Radius that clients get for the closed circle. They wouldn't draw a circle with radius 0.</summary>
    const double kClosedRadius = 0.01;

    /// <summary>Index of the present wave; -1 until the storm begins.</summary>
    int mWave = -1;
    bool mIsShrinking;
    bool mIsClosed;
    DateTimeOffset mChangesAt;
    DateTimeOffset mShrinksSince;
    DateTimeOffset mNextTick;
    Vector2 mCentre;
    Vector2 mNextCentre;
    Vector2 mFinalCentre;

    /// <summary>Seconds from the beginning to the last circle.</summary>
    public double Length => rules.Waves.Sum(w => w.Wait + w.Shrink);

    RoyaleRules.WaveRules Wave => rules.Waves[mWave];

    public void Begin()
    {
        Maps.MapStorm storm = match.Map.Storm ?? throw new InvalidDataException(match.Map.Name + " has no storm");
        // NextWave takes this point as the centre of the first circle.
        mNextCentre = storm.At;
        mNextTick = match.Now;
        mFinalCentre = storm.Ends[match.Room.World.Chance.Next(storm.Ends.Length)];
        NextWave();
    }

    /// <summary>Closes the circle when time is up. Otherwise two fighters could hold out in the last one forever.</summary>
    public void Close()
    {
        if (match.HasEnded) return;
        mIsClosed = true;
        match.State.Change<StormComp>(match.Room.Game, Types.STORM, circle =>
        {
            circle.StartingRadius = kClosedRadius;
            circle.Speed = 0;
        });
    }

    public void Step()
    {
        if (mWave < 0) return;
        if (match.Now >= mChangesAt)
        {
            if (!mIsShrinking) Shrink();
            else if (mWave < rules.Waves.Length - 1) NextWave();
        }
        if (match.Now >= mNextTick) HurtOutside();
    }

    /// <summary>Takes health from all fighters outside the circle.</summary>
    void HurtOutside()
    {
        // A step that comes late also takes health for the delay, up to 5 seconds.
        double seconds = rules.Tick + Math.Min((match.Now - mNextTick).TotalSeconds, 5);
        mNextTick = match.Now + TimeSpan.FromSeconds(rules.Tick);
        (Vector2 centre, double radius) = Circle();
        // If the storm knocks out the last squads in the same step, the healthiest fighter comes last and wins.
        foreach (Fighter fighter in match.Fighters.OrderBy(f => f.Health).ToList())
        {
            bool isOutside = mIsClosed || Vector2.Distance(fighter.Position, centre) > radius;
            if (isOutside) match.Combat.Hurt(fighter, (int)(Wave.DamagePerSecond * seconds), by: null, PlayerHealth.Type.Storm);
        }
    }

    /// <summary>Whether a place lies inside the circle of the present wave; false before the first one.</summary>
    public bool Spares(Vector2 place)
    {
        if (mWave < 0) return false;
        (Vector2 centre, double radius) = Circle();
        return Vector2.Distance(centre, place) < radius;
    }

    /// <summary>The circle of the present wave. It shrinks on the same smooth curve that clients show.</summary>
    (Vector2 Centre, double Radius) Circle()
    {
        if (!mIsShrinking) return (mCentre, Wave.From);
        // More than 1 after the last wave. The circle then keeps its last size.
        float shareOfTime = (float)((match.Now - mShrinksSince).TotalSeconds / Wave.Shrink);
        float shareMoved = StormComp.ShareMovedAfter(shareOfTime);
        double shrinksBy = Wave.Speed * Wave.Shrink;
        return (Vector2.Lerp(mCentre, mNextCentre, shareMoved), Wave.From - shrinksBy * shareMoved);
    }

    /// <summary>Starts the next wave, which begins with a pause.</summary>
    void NextWave()
    {
        mWave++;
        mIsShrinking = false;
        mCentre = mNextCentre;
        // The next circle lies within this one, as near as possible to the place drawn for the last circle.
        Vector2 way = mFinalCentre - mCentre;
        float maxLength = (float)(Wave.From - Wave.To);
        mNextCentre = way.Length() <= maxLength ? mFinalCentre : mCentre + Vector2.Normalize(way) * maxLength;
        mChangesAt = match.Now + TimeSpan.FromSeconds(Wave.Wait);
        match.State.Set(match.Room.Game, Types.STORM, new StormComp
        {
            Id = "c1",
            StartingRadius = Wave.From,
            WaveNumber = mWave + 1,
            TotalWaves = rules.Waves.Length,
            Damage = Wave.DamagePerSecond,
            Speed = Wave.Speed,
            StartingCenterX = Thousandths.From(mCentre.X),
            StartingCenterY = Thousandths.From(mCentre.Y),
            CenterX = Thousandths.From(mNextCentre.X),
            CenterY = Thousandths.From(mNextCentre.Y),
        });
        // Clients derive the next circle from the length of this timer, which doesn't run yet.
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
