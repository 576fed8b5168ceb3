namespace Client;

/// <summary>Gives a weapon the stats of the hero who holds it.</summary>
public sealed class WeaponConfigurator : Component
{
    ShooterWeapon mWeapon = null!;

    public MMProjectileWeaponConfig? ProjectileConfig { get; private set; }
    /// <summary>Speed of the bullets, in units per second.</summary>
    public float BulletSpeed { get; private set; }
    public float BulletLifetime { get; private set; }
    /// <summary>How far the bullets fly, in units.</summary>
    public float BulletRange => BulletSpeed * BulletLifetime;

    public void SetConfig(MMProjectileWeaponConfig config)
    {
        ProjectileConfig = config;
        BulletSpeed = config.BulletConfig.Speed * MatchRules.Of<ShooterRules>().Weapon.BulletUnitsPerSecond;
        BulletLifetime = config.BulletConfig.Lifetime;
    }

    /// <param name="currentAmmo">Rounds that the weapon gets, loaded and in stock; negative for as many as a new weapon has.</param>
    public void ApplyConfig(int currentAmmo)
    {
        if (ProjectileConfig is not { } config) return;
        mWeapon.DelayBeforeUse = config.delayBeforeUse;
        mWeapon.TimeBetweenUses = config.timeBetweenUses;
        mWeapon.BurstLength = config.burstLength;
        mWeapon.BurstTimeBetweenShots = config.burstTimeBetweenShots;
        mWeapon.ProjectilesPerShot = config.projectilesPerShot;
        // The spread has an angle for each axis. Only the one around Z turns shots within the map.
        mWeapon.Spread = config.spread.Z;
        mWeapon.RandomSpread = config.RandomSpread;
        mWeapon.RecoilForce = config.recoilForce;
        mWeapon.MagazineSize = config.magazineSize;
        mWeapon.AmmoPerShot = config.ammoConsumedPerShot;
        mWeapon.ReloadTime = config.reloadTime;
        int roundsPerPull = config.burstLength * config.ammoConsumedPerShot;
        // A magazine that is empty after one pull of the trigger is reloaded as a whole.
        mWeapon.QuickReload = config.magazineSize > roundsPerPull;
        mWeapon.QuickReloadTime = config.quickReloadDuration;
        mWeapon.BulletSize = config.BulletConfig.Size;
        // One magazine is loaded, the others are in stock.
        int ammoOfNewWeapon = config.magazineSize * (config.initialAmmoInMags + 1);
        mWeapon.SetAmmo(currentAmmo < 0 ? ammoOfNewWeapon : currentAmmo);
        SetBullets(BulletSpeed, BulletLifetime);
    }

    /// <summary>Sets how far the bullets fly, in units. Null restores the weapon's own range.</summary>
    public void SetBulletRange(float? range)
    {
        if (ProjectileConfig is not { BulletConfig: { Speed: > 0 } bullet }) return;
        BulletLifetime = range is { } units ? units / BulletSpeed : bullet.Lifetime;
        SetBullets(BulletSpeed, BulletLifetime);
    }

    /// <summary>Sets how the next bullets fly, without changing <see cref="BulletSpeed"/> and <see cref="BulletLifetime"/>.</summary>
    public void SetBullets(float speed, float lifetime)
    {
        mWeapon.BulletSpeed = speed;
        mWeapon.BulletLifetime = lifetime;
    }

    /// <summary>Adds magazines to the stock. If the stock is unlimited, the magazine becomes that many times as large instead.</summary>
    public void AddAmmo(int magazines)
    {
        if (ProjectileConfig is not { } config) return;
        int rounds = magazines * config.magazineSize;
        if (mWeapon.InfiniteAmmo)
        {
            mWeapon.MagazineSize = rounds;
            mWeapon.SetAmmo(rounds);
            return;
        }
        int all = mWeapon.AmmoLoaded + mWeapon.AmmoAvailable + rounds;
        mWeapon.SetAmmo(Math.Min(all, config.maxAmmoAvailable));
    }

    protected override void OnCreated() => mWeapon = Node.Get<ShooterWeapon>()!;
}
