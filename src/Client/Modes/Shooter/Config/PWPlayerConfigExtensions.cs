/*
 * Turns an owned hero into the config that a match uses: ToPlayerConfig reads the hero's stats and
 * has ToWeaponConfig convert each gun, which hands the gun's stats on to ToBulletConfig. From
 * there, GetHeroData flattens a config into HeroData, Serialize writes that as JSON, and
 * GetPlayerConfig builds a config from HeroData again. HeroData names weapons only by id, so
 * GetWeaponData and GetBulletData convert weapons and bullets separately. GetHeroData, and with it
 * Serialize, also changes its argument, by filling in the list of weapons.
 */
using System.Text.Json;
using static Client.HeroDataExtensions;

namespace Client;

/// <summary>Converts a player's heroes to the config of a match, and that config to and from <see cref="HeroData"/>.</summary>
public static class PWPlayerConfigExtensions
{
    /// <summary>
    /// BaseId and HeroLevel keep their defaults here, and GetHeroData passes on whatever they hold,
    /// so a caller that needs them sets them on the result.
    /// </summary>
    public static PWPlayerConfig ToPlayerConfig(this IPlayerHero playerHero)
    {
        var config = playerHero.Configuration;
        var stats = playerHero.CharacterStats;
        var avatar = playerHero.HeroAvatar;
        var playerConfig = new PWPlayerConfig
        {
            PlayerId = config.Id, // Despite its name, the id of the hero.
            Name = config.HeroName,
            Rarity = config.Rarity,
            Desc = config.Description,
            Stars = config.Stars,
            Type = config.HeroClass,
            MaxHealth = Floor(stats, StatId.HEALTH),
            MaxSpeed = stats.GetStat(StatId.SPEED).Value,
            RespawnTimer = Floor(stats, StatId.RESPAWN_TIMER),
            HealthRegen = Floor(stats, StatId.HEALTHREGEN),
            AbilityTimer = Floor(stats, StatId.ABILITYTIMER),
            WeaponAttachmentPosition = config.WeaponAttachmentPosition,
            ProgressBarHeight = config.ProgressBarHeight,
            EffectsScale = config.EffectsScale,
            skeletonId = avatar?.SkeletonId ?? "",
            animatorId = avatar?.AnimatorId ?? "",
            DefaultSkinName = avatar?.DefaultSkinName ?? "",
        };
        foreach (var equipment in playerHero.Equipments?.Values.AsEnumerable() ?? [])
        {
            // Only guns count, so a gun's index is its rank among the guns: gun A, another item
            // and gun B give a list with A at 0 and B at 1. GetWeaponConfig looks a slot up by
            // that index.
            if (equipment is not Gun gun) continue;
            // Created with the first gun, so a hero without guns keeps null here and in
            // WeaponConfig.
            playerConfig.WeaponConfigs ??= [];
            playerConfig.WeaponConfigs.Add(gun.ToWeaponConfig());
        }
        // The same object as the first entry, not a copy, so UpgradeData.Apply, which goes through
        // the list, changes this weapon too.
        playerConfig.WeaponConfig = playerConfig.WeaponConfigs?.FirstOrDefault();
        return playerConfig;
    }

    /// <summary>
    /// Takes timing, ammo, recoil and scan radius from the gun's stats, but spread, quick reload
    /// and camera size from the weapon's data. The description, icon, ScanInterval, AllowAutoAim
    /// and power gain aren't set and keep their defaults.
    /// </summary>
    public static MMProjectileWeaponConfig ToWeaponConfig(this Gun gun)
    {
        // A gun without a configuration or stats is converted from newly created ones instead of
        // failing.
        var weapon = gun.GunConfiguration ?? new WeaponData();
        var stats = gun.WeaponStats ?? new ItemStats();
        return new MMProjectileWeaponConfig
        {
            Id = weapon.Id,
            weaponAddress = weapon.Wid,
            weaponName = weapon.weaponName,
            reloadTime = stats.GetStat(StatId.RELOADTIME).Value,
            delayBeforeUse = stats.GetStat(StatId.DELAY_BEFORE_USE).Value,
            timeBetweenUses = stats.GetStat(StatId.TIME_BETWEEN_USE).Value,
            burstLength = Round(stats, StatId.BURST_LENGTH),
            burstTimeBetweenShots = stats.GetStat(StatId.BURST_BET_SHOTS).Value,
            magazineSize = Round(stats, StatId.MAG_SIZE),
            initialAmmoInMags = Round(stats, StatId.INIT_AMMO_MAGS),
            maxAmmoAvailable = Round(stats, StatId.MAX_AMMO),
            ammoConsumedPerShot = Round(stats, StatId.AMMO_PER_SHOT),
            recoilForce = Round(stats, StatId.RECOIL_FORCE),
            projectilesPerShot = Round(stats, StatId.PROJECTILE_PER_SHOT),
            ScanRaduis = Round(stats, StatId.SCAN_RADIUS),
            spread = weapon.spread,
            RandomSpread = weapon.RandomSpread,
            quickReloadDuration = weapon.quickReloadDuration,
            CameraOrthographicSize = weapon.CameraOrthographicSize,
            BulletConfig = gun.BulletConfiguration is { } bullet ? bullet.ToBulletConfig(stats) : new PWBulletConfig(),
        };
    }

    /// <summary>
    /// Speed, damage and lifetime come from the stats of the gun, not from the bullet's data, so
    /// the same bullet can do more damage from one gun than from another.
    /// </summary>
    public static PWBulletConfig ToBulletConfig(this BulletData bulletData, IItemStats weaponStats) => new()
    {
        bulletId = bulletData.Bid,
        bulletName = bulletData.bulletName,
        Size = bulletData.Size,
        Speed = weaponStats.GetStat(StatId.SPEED).Value,
        Damage = Round(weaponStats, StatId.DAMAGE),
        Lifetime = weaponStats.GetStat(StatId.LIFETIME).Value,
    };

    /// <summary>Converts the config to <see cref="HeroData"/>, after completing the config's list of weapons.</summary>
    public static HeroData GetHeroData(this PWPlayerConfig config)
    {
        // Has to come first, because WeaponIds is read from the list: a config whose only weapon
        // is A in WeaponConfig yields an array with A's id, not null or an empty array.
        config.CompleteWeaponList();
        return new HeroData
        {
            Id = config.PlayerId,
            BaseId = config.BaseId,
            BaseHealthRegen = config.HealthRegen,
            BaseMaxHealth = config.MaxHealth,
            EffectsScale = config.EffectsScale,
            BaseMaxSpeed = config.MaxSpeed,
            ProgressBarHeight = config.ProgressBarHeight,
            animatorId = config.animatorId,
            skeletonId = config.skeletonId,
            Desc = config.Desc,
            HeroName = config.Name,
            Level = config.HeroLevel,
            WeaponId = config.WeaponConfig?.Id ?? "",
            WeaponIds = config.WeaponConfigs?.Select(weapon => weapon.Id).ToArray(),
            DefaultSkinName = config.DefaultSkinName,
            Type = config.Type,
        };
    }

    /// <summary>Puts the only weapon of a config into its list of weapons if the list is missing or empty.</summary>
    static void CompleteWeaponList(this PWPlayerConfig config)
    {
        bool hasList = config.WeaponConfigs is { Count: > 0 };
        if (hasList || config.WeaponConfig is null) return;
        config.WeaponConfigs = [config.WeaponConfig];
    }

    public static string Serialize(this PWPlayerConfig config) => JsonSerializer.Serialize(config.GetHeroData());

    /// <summary>
    /// Reduces the bullet to its id and the icon to its name; the bullet's other values are
    /// converted by GetBulletData. BulletConfig must not be null, while a missing icon gives an
    /// empty name.
    /// </summary>
    public static WeaponData GetWeaponData(this MMProjectileWeaponConfig weaponConfig) => new()
    {
        Id = weaponConfig.Id,
        Wid = weaponConfig.weaponAddress,
        weaponName = weaponConfig.weaponName,
        description = weaponConfig.description,
        spread = weaponConfig.spread,
        RandomSpread = weaponConfig.RandomSpread,
        burstLength = weaponConfig.burstLength,
        magazineSize = weaponConfig.magazineSize,
        recoilForce = weaponConfig.recoilForce,
        reloadTime = weaponConfig.reloadTime,
        BulletId = weaponConfig.BulletConfig.bulletId,
        delayBeforeUse = weaponConfig.delayBeforeUse,
        maxAmmoAvailable = weaponConfig.maxAmmoAvailable,
        projectilesPerShot = weaponConfig.projectilesPerShot,
        quickReloadDuration = weaponConfig.quickReloadDuration,
        ScanInterval = weaponConfig.ScanInterval,
        ScanRaduis = weaponConfig.ScanRaduis,
        timeBetweenUses = weaponConfig.timeBetweenUses,
        RequiredPowerGain = weaponConfig.requiredPowerGain,
        PowerGainPerDamage = weaponConfig.powerGainPerDamage,
        ammoConsumedPerShot = weaponConfig.ammoConsumedPerShot,
        CameraOrthographicSize = weaponConfig.CameraOrthographicSize,
        icon = weaponConfig.icon?.Name ?? "",
        AllowAutoAim = weaponConfig.AllowAutoAim,
    };

    /// <summary>
    /// Bid gets the same id that GetWeaponData writes to BulletId, which links the two results.
    /// </summary>
    public static BulletData GetBulletData(this PWBulletConfig bulletConfig) => new()
    {
        bulletName = bulletConfig.bulletName,
        Bid = bulletConfig.bulletId,
        Lifetime = bulletConfig.Lifetime,
        Damage = bulletConfig.Damage,
        Speed = bulletConfig.Speed,
        Size = bulletConfig.Size,
        ScaleTo = bulletConfig.ScaleTo,
    };

    /// <summary>
    /// Restores only what HeroData carries: both weapon properties stay null, AbilityTimer is 10000
    /// again, and RespawnTimer, Stars and Rarity have their defaults. Health and regeneration are
    /// rounded to the nearest whole number, halves to the even one, so 2.5 becomes 2 and 3.5
    /// becomes 4.
    /// </summary>
    public static PWPlayerConfig GetPlayerConfig(this HeroData heroData) => new()
    {
        PlayerId = heroData.Id,
        BaseId = heroData.BaseId,
        HealthRegen = (int)MathF.Round(heroData.BaseHealthRegen),
        MaxHealth = (int)MathF.Round(heroData.BaseMaxHealth),
        EffectsScale = heroData.EffectsScale,
        MaxSpeed = heroData.BaseMaxSpeed,
        ProgressBarHeight = heroData.ProgressBarHeight,
        animatorId = heroData.animatorId,
        skeletonId = heroData.skeletonId,
        Desc = heroData.Desc,
        Name = heroData.HeroName,
        HeroLevel = heroData.Level,
        DefaultSkinName = heroData.DefaultSkinName,
        Type = heroData.Type,
    };
}
