namespace Client;

/// <summary>Gives a weapon the numbers of the hero who holds it.</summary>
public sealed class WeaponConfigurator : Component
{
    ShooterWeapon mWeapon = null!;

    public MMProjectileWeaponConfig? ProjectileConfig { get; private set; }
    /// <summary>In units a second.</summary>
    public float BulletSpeed { get; private set; }
    public float BulletLifetime { get; private set; }
    /// <summary>How far its bullets fly, in units.</summary>
    public float BulletRange => BulletSpeed * BulletLifetime;

    public void SetConfig(MMProjectileWeaponConfig config)
    {
        ProjectileConfig = config;
        BulletSpeed = config.BulletConfig.Speed * MatchRules.Of<ShooterRules>().Weapon.BulletUnitsPerSecond;
        BulletLifetime = config.BulletConfig.Lifetime;
    }

    /// <param name="currentAmmo">Loaded and in stock together; below 0: what a new one comes with.</param>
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
        mWeapon.ReloadTime = config.reloadTime;
        mWeapon.QuickReload = config.magazineSize > config.burstLength * config.ammoConsumedPerShot;
        mWeapon.QuickReloadTime = config.quickReloadDuration;
        mWeapon.BulletSize = config.BulletConfig.Size;
        mWeapon.SetAmmo(currentAmmo < 0 ? config.magazineSize * (config.initialAmmoInMags + 1) : currentAmmo);
        SetBullets(BulletSpeed, BulletLifetime);
    }

    /// <summary>How far the bullets fly; none: as far as the weapon's own.</summary>
    public void SetBulletRange(float? range)
    {
        if (ProjectileConfig is not { BulletConfig: { Speed: > 0 } bullet }) return;
        BulletLifetime = range / BulletSpeed ?? bullet.Lifetime;
        SetBullets(BulletSpeed, BulletLifetime);
    }

    /// <summary>How the next bullets fly; the weapon's own numbers stay.</summary>
    public void SetBullets(float speed, float lifetime) => (mWeapon.BulletSpeed, mWeapon.BulletLifetime) = (speed, lifetime);

    /// <summary>More in stock; where the stock is endless, a magazine that is so many times as large.</summary>
    public void AddAmmo(int magazines)
    {
        if (ProjectileConfig is not { } config) return;
        int more = magazines * config.magazineSize;
        if (mWeapon.InfiniteAmmo) mWeapon.MagazineSize = more;
        mWeapon.SetAmmo(mWeapon.InfiniteAmmo ? more : Math.Min(mWeapon.AmmoLoaded + mWeapon.AmmoAvailable + more, config.maxAmmoAvailable));
    }

    protected override void OnCreated() => mWeapon = Node.Get<ShooterWeapon>()!;
}
