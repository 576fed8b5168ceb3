using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Aims at the enemy as a person would, a little late and a little beside, and shoots in bursts.</summary>
public sealed class Fight : BotTask
{
    const float kErrorChanges = 0.55f, kOnTarget = 0.965f, kSurprised = 2;

    double mEnded = -10, mStarted, mNextChange, mShootsUntil, mPauseUntil;
    float mError, mWantedError;

    /// <summary>Degrees he may miss by at first; half of it once he is used to the target.</summary>
    public float Error { get; set; } = 9;
    /// <summary>Seconds before the first shot.</summary>
    public float Reaction { get; set; } = 0.35f;
    /// <summary>How much of the target's way he foresees, 0 to 1.</summary>
    public float Foresight { get; set; } = 0.6f;
    public float Shoots { get; set; } = 1.1f;
    public float Pauses { get; set; } = 0.7f;

    public override void OnStart()
    {
        // whom he lost for a moment only does not surprise him again
        if (Clock.Now - mEnded < kSurprised) return;
        mStarted = Clock.Now;
        mPauseUntil = Clock.Now + Reaction * Chance(0.7f, 1.3f);
        mShootsUntil = mPauseUntil + Chance(0.6f, 1.4f) * Shoots;
        mError = Chance(-1, 1) * Error * 1.5f;
    }

    public override TreeStatus OnUpdate()
    {
        if (!Brain.SeesEnemy || Brain.Enemy is not { } enemy || !enemy.IsAlive()) return TreeStatus.Failure;
        if (!Hand.CurrentWeapon.IsAlive() || Hand.CurrentWeapon.Node.GetBelow<WeaponAim>() is not { } aim) return TreeStatus.Failure;

        var way = enemy.Node.WorldPosition - Place;
        var velocity = enemy.FindAbility<Walking>()?.Velocity ?? Vector2.Zero;
        way += velocity * (way.Length() / MathF.Max(1, Hand.CurrentWeapon.BulletSpeed) * Foresight);
        aim.Control = AimControl.Script;
        aim.CurrentAim = way.Turned(Misses());

        var onTarget = way != Vector2.Zero && Vector2.Dot(aim.Direction, Vector2.Normalize(way)) > kOnTarget;
        if (Clock.Now > mShootsUntil)
        {
            mPauseUntil = Clock.Now + Chance(0.6f, 1.4f) * Pauses;
            mShootsUntil = mPauseUntil + Chance(0.6f, 1.4f) * Shoots;
        }
        if (onTarget && Clock.Now >= mPauseUntil && way.Length() < Range * 1.05f) Hand.ShootStart();
        return TreeStatus.Running;
    }

    public override void OnEnd()
    {
        mEnded = Clock.Now;
        // the weapon sinks: he looks where he walks
        if (Hand.CurrentWeapon.IsAlive() && Hand.CurrentWeapon.Node.GetBelow<WeaponAim>(inactive: true) is { } aim) aim.CurrentAim = Vector2.Zero;
    }

    float Misses()
    {
        if (Clock.Now >= mNextChange)
        {
            mNextChange = Clock.Now + kErrorChanges;
            var used = Math.Clamp((float)(Clock.Now - mStarted) / 3, 0, 0.5f);
            mWantedError = Chance(-1, 1) * Error * (1 - used);
        }
        mError += (mWantedError - mError) * MathF.Min(1, Clock.Delta * 5);
        return mError;
    }
}
