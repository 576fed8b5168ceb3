using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A target beside the hero, on which he tries what his weapon can do now.</summary>
public sealed class UpgradeRange : Component
{
    const int kShots = 3, kShotTrack = 2;
    const float kRises = 0.3f, kFlies = 0.12f, kBetween = 0.18f, kSways = 0.3f, kSway = -12, kFalls = 0.35f, kLies = -88;

    [Field] Skeleton mShooter = null!;
    [Field] Node mTarget = null!;
    [Field] Image mBullet = null!;
    [Field] Particles mHit = null!;

    Sprite? mShot;
    string mMuzzle = "", mSound = "";

    public void Load(IPlayerHero hero, int weapon)
    {
        string name = hero.Configuration.HeroName;
        mShot = IconManager.Instance.GetIconSprite("bullet_" + name.ToLowerInvariant());
        (mMuzzle, mSound) = weapon == 0 ? ("gun_point_primary", $"Shot_{name}") : ("gun_point_secondary", $"Super_{name}");
        mTarget.Active = mBullet.Node.Active = false;
    }

    /// <summary>Over when the target lies on its back.</summary>
    public IEnumerator Fire()
    {
        mTarget.Active = true;
        mTarget.Angle = 0;
        mTarget.Scale = new(1, 0);
        yield return mTarget.ScaleTo(1, 1, kRises).With(Ease.OutBack);
        for (int shot = 1; shot <= kShots; shot++)
        {
            yield return Shoot();
            mTarget.Angle = kSway;
            if (shot < kShots) mTarget.TurnTo(0, kSways).With(Ease.OutBack);
            else mTarget.TurnTo(kLies, kFalls).With(Ease.OutBounce);
            yield return Wait.Seconds(kBetween);
        }
    }

    IEnumerator Shoot()
    {
        mShooter.Play(kShotTrack, "shoot", false);
        QZ_SoundManager.Instance.PlayBeside(mSound);
        mBullet.Sprite = mShot;
        mBullet.Node.WorldPosition = mShooter.PointOf(mMuzzle);
        mBullet.Node.Active = true;
        yield return mBullet.Node.FlyTo(mHit.Node.WorldPosition.X, mHit.Node.WorldPosition.Y, kFlies).With(Ease.Linear);
        mBullet.Node.Active = false;
        mHit.Play();
    }
}
