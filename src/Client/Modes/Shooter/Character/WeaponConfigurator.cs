namespace Client;

/// <summary>Gives a weapon the numbers of the hero who holds it.</summary>
public sealed class WeaponConfigurator : Component
{
    ShooterWeapon mWeapon = null!;

    public MMProjectileWeaponConfig? ProjectileConfig { get; private set; }
    public float BulletSpeed { get; private set; }
    public float BulletLifetime { get; private set; }
    /// <summary>How far its bullets fly, in units.</summary>
    public float BulletRange => BulletSpeed * 0.1f * BulletLifetime;

    public void SetConfig(MMProjectileWeaponConfig config)
    {
        ProjectileConfig = config;
        (BulletSpeed, BulletLifetime) = (config.BulletConfig.Speed, config.BulletConfig.Lifetime);
    }

    /// <param name="currentAmmo">What is loaded; below 0: a full magazine.</param>
    public void ApplyConfig(int currentAmmo)
    {
        if (ProjectileConfig is not { } config) return;
        mWeapon.DelayBeforeUse = config.delayBeforeUse;
        mWeapon.TimeBetweenUses = config.timeBetweenUses;
        mWeapon.BurstLength = config.burstLength;
        mWeapon.BurstTimeBetweenShots = config.burstTimeBetweenShots;
        mWeapon.ProjectilesPerShot = config.projectilesPerShot;
        mWeapon.Spread = config.spread.Z;
        mWeapon.RandomSpread = config.RandomSpread;
        mWeapon.RecoilForce = config.recoilForce;
        mWeapon.MagazineSize = config.magazineSize;
        mWeapon.AmmoPerShot = config.ammoConsumedPerShot;
        mWeapon.AmmoLoaded = currentAmmo < 0 ? config.magazineSize : Math.Min(currentAmmo, config.magazineSize);
        mWeapon.ReloadTime = config.reloadTime;
        mWeapon.QuickReload = config.magazineSize > config.burstLength * config.ammoConsumedPerShot;
        mWeapon.QuickReloadTime = config.quickReloadDuration;
        mWeapon.BulletSize = config.BulletConfig.Size;
        mWeapon.LaserDistance = BulletRange;
        Quicken(1);
    }

    /// <summary>Bullets of somebody with a slow connection fly faster and farther, or they would come too late.</summary>
    public void Quicken(float factor)
    {
        mWeapon.BulletSpeed = BulletSpeed * factor;
        mWeapon.BulletLifetime = BulletLifetime * factor;
    }

    public void AddAmmo(int magazines)
    {
        mWeapon.AmmoLoaded = mWeapon.MagazineSize;
        mWeapon.AmmoAvailable += magazines * mWeapon.MagazineSize;
    }

    protected override void OnCreated() => mWeapon = Node.Get<ShooterWeapon>()!;
}
