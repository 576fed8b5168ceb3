/*
 * Plays a short shooting scene as a coroutine. Load picks the bullet sprite, muzzle point and
 * sound for a hero's weapon and hides the props, so it has to run before Fire. Fire then raises
 * the target and runs Shoot once per shot, waiting for each bullet to land before the target
 * reacts.
 */
using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A target on which the hero tries out a new or upgraded weapon.</summary>
public sealed class UpgradeRange : Component
{
    const int kShots = 3, kShotTrack = 2;
    const float kRiseTime = 0.3f, kFlightTime = 0.12f, kShotInterval = 0.18f, kSwayTime = 0.3f, kSwayAngle = -12, kFallTime = 0.35f, kFallenAngle = -88;

    [Field] Skeleton mShooter = null!;
    [Field] Node mTarget = null!;
    [Field] Image mBullet = null!;
    [Field] Particles mHit = null!;

    Sprite? mShot;
    string mMuzzle = "", mSound = "";

    public void Load(IPlayerHero hero, int weapon)
    {
        string name = hero.Configuration.HeroName;
        // The icon name is in lower case while the sounds keep the hero's spelling: "Max" gives
        // "bullet_max", but "Shot_Max" or "Super_Max".
        mShot = IconManager.Instance.GetIconSprite("bullet_" + name.ToLowerInvariant());
        mMuzzle = weapon == Gun.PrimarySlot ? "gun_point_primary" : "gun_point_secondary";
        mSound = weapon == Gun.PrimarySlot ? $"Shot_{name}" : $"Super_{name}";
        mTarget.Active = mBullet.Node.Active = false;
    }

    /// <summary>Raises the target, and lets the hero shoot at it until it falls over.</summary>
    public IEnumerator Fire()
    {
        mTarget.Active = true;
        // Undoes the fallen angle of an earlier run; the height of 0 lets the target grow upwards.
        mTarget.Angle = 0;
        mTarget.Scale = new(1, 0);
        yield return mTarget.ScaleTo(1, 1, kRiseTime).With(Ease.OutBack);
        for (int shot = 1; shot <= kShots; shot++)
        {
            yield return Shoot();
            mTarget.Angle = kSwayAngle;
            if (shot < kShots) mTarget.TurnTo(0, kSwayTime).With(Ease.OutBack);
            else mTarget.TurnTo(kFallenAngle, kFallTime).With(Ease.OutBounce);
            // Pause and next flight take 0.18 + 0.12 = 0.3, just the sway time, so the target is
            // upright again when hit. After the last shot, Fire ends while the target is still
            // falling.
            yield return Wait.Seconds(kShotInterval);
        }
    }

    IEnumerator Shoot()
    {
        mShooter.Play(kShotTrack, "shoot", loop: false);
        QZ_SoundManager.Instance.PlayBeside(mSound);
        mBullet.Sprite = mShot;
        mBullet.Node.WorldPosition = mShooter.PointOf(mMuzzle);
        mBullet.Node.Active = true;
        yield return mBullet.Node.FlyTo(mHit.Node.WorldPosition.X, mHit.Node.WorldPosition.Y, kFlightTime).With(Ease.Linear);
        mBullet.Node.Active = false;
        mHit.Play();
    }
}
