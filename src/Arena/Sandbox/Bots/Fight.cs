using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Aims at the enemy like a human player, a little late and not quite exactly, and shoots in bursts.</summary>
public sealed class Fight : BotTask
{
    const float kErrorInterval = 0.55f, kOnTargetCosine = 0.965f, kSurprisedAfter = 2, kErrorFollowRate = 5, kRangeTolerance = 1.05f;

    double mEndedAt = double.NegativeInfinity;
    double mStartedAt, mNextChange, mShootsUntil, mPauseUntil;
    float mError, mWantedError;

    /// <summary>Greatest error of the aim in degrees. It is 1.5 times as large at first, and falls to half while the bot gets used to the target.</summary>
    public float Error { get; set; } = 9;
    /// <summary>Average seconds before the first shot.</summary>
    public float Reaction { get; set; } = 0.35f;
    /// <summary>How far the bot aims ahead of a moving target: 0 for not at all, 1 for exactly.</summary>
    public float Foresight { get; set; } = 0.6f;
    /// <summary>Average seconds for which the bot shoots before it pauses.</summary>
    public float Shoots { get; set; } = 1.1f;
    /// <summary>Average seconds of a pause.</summary>
    public float Pauses { get; set; } = 0.7f;

    public override void OnStart()
    {
        // The bot needs no time to react if it has lost sight of the enemy only for a moment.
        if (Clock.Now - mEndedAt < kSurprisedAfter) return;
        mStartedAt = Clock.Now;
        mPauseUntil = Clock.Now + Reaction * RandomBetween(0.7f, 1.3f);
        mShootsUntil = mPauseUntil + RandomBetween(0.6f, 1.4f) * Shoots;
        mError = RandomBetween(-1, 1) * Error * 1.5f;
    }

    public override TreeStatus OnUpdate()
    {
        if (!Brain.SeesEnemy || Brain.Enemy is not { } enemy || !enemy.IsAlive()) return TreeStatus.Failure;
        if (!Hand.CurrentWeapon.IsAlive() || Hand.CurrentWeapon.Node.GetBelow<WeaponAim>() is not { } aim) return TreeStatus.Failure;

        var toEnemy = enemy.Node.WorldPosition - Place;
        var velocity = enemy.FindAbility<Walking>()?.Velocity ?? Vector2.Zero;
        var flightTime = toEnemy.Length() / MathF.Max(1, Hand.CurrentWeapon.BulletSpeed);
        // The enemy moves on while the shot flies.
        var toAimPoint = toEnemy + velocity * (flightTime * Foresight);
        aim.Control = AimControl.Script;
        UpdateError();
        aim.CurrentAim = toAimPoint.Turned(mError);

        var isOnTarget = toAimPoint != Vector2.Zero && Vector2.Dot(aim.Direction, Vector2.Normalize(toAimPoint)) > kOnTargetCosine;
        if (Clock.Now > mShootsUntil)
        {
            mPauseUntil = Clock.Now + RandomBetween(0.6f, 1.4f) * Pauses;
            mShootsUntil = mPauseUntil + RandomBetween(0.6f, 1.4f) * Shoots;
        }
        bool isInRange = toAimPoint.Length() < Range * kRangeTolerance;
        // Each call fires one shot or burst, so the weapon is silent during a pause.
        if (isOnTarget && isInRange && Clock.Now >= mPauseUntil) Hand.ShootStart();
        return TreeStatus.Running;
    }

    public override void OnEnd()
    {
        mEndedAt = Clock.Now;
        // The bot no longer aims, and looks in the direction in which it walks.
        if (Hand.CurrentWeapon.IsAlive() && Hand.CurrentWeapon.Node.GetBelow<WeaponAim>(includeInactive: true) is { } aim) aim.CurrentAim = Vector2.Zero;
    }

    /// <summary>Chooses a new random aiming error from time to time, and moves the current one towards it.</summary>
    void UpdateError()
    {
        if (Clock.Now >= mNextChange)
        {
            mNextChange = Clock.Now + kErrorInterval;
            // The error falls to half in the first 1.5 seconds.
            var improvement = Math.Clamp((float)(Clock.Now - mStartedAt) / 3, 0, 0.5f);
            mWantedError = RandomBetween(-1, 1) * Error * (1 - improvement);
        }
        mError += (mWantedError - mError) * MathF.Min(1, Clock.Delta * kErrorFollowRate);
    }
}
