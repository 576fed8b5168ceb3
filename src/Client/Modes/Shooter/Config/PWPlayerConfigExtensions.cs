using System.Text.Json;

namespace Client;

/// <summary>Turns the hero in play into the records of the tables, and back.</summary>
public static class PWPlayerConfigExtensions
{
    public static HeroData GetHeroData(this PWPlayerConfig config)
    {
        if (config.WeaponConfigs is not { Count: > 0 } && config.WeaponConfig is { } only) config.WeaponConfigs = [only];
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

    public static string Serialize(this PWPlayerConfig config) => JsonSerializer.Serialize(config.GetHeroData());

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
