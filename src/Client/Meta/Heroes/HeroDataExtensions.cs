using Protocol;

namespace Client;

/// <summary>A hero in the forms in which he leaves the collection: for the server, and for the match.</summary>
public static class HeroDataExtensions
{
    public const string HERO_TYPE = "typ", ABILITY_TIMER = "pcdt", HEALTH_REGEN = "hlt_rgn", RESPAWN_SPEED = "rsp_spd", SKIN_ID = "skid";

    public static KeyValues ToSFS(this IPlayerHero playerHero)
    {
        var stats = playerHero.CharacterStats;
        var weapons = new KeyValues();
        int count = 0;
        foreach (var equipment in playerHero.Equipments?.Values.AsEnumerable() ?? [])
            if (equipment is { Type: EquipmentTypeId.GUN, IsOwned: true }) weapons.PutObject($"{count++}", equipment.ToSFS());
        var hero = new KeyValues()
            .PutUtf("hid", playerHero.Configuration.Id)
            .PutInt("hlt", Round(stats, StatId.HEALTH))
            .PutFloat("spd", stats.GetStat(StatId.SPEED).Value)
            .PutInt(RESPAWN_SPEED, Round(stats, StatId.RESPAWN_TIMER))
            .PutInt(HEALTH_REGEN, Round(stats, StatId.HEALTHREGEN))
            .PutInt(HERO_TYPE, (int)playerHero.Configuration.HeroClass)
            .PutInt(ABILITY_TIMER, Round(stats, StatId.ABILITYTIMER))
            .PutObject("w", weapons);
        if (playerHero.HeroAvatar?.SkinId is { Length: > 0 } skin) hero.PutUtf(SKIN_ID, skin);
        return hero;
    }

    public static KeyValues ToSFS(this IEquipment equipment)
    {
        var stats = equipment.WeaponStats ?? new ItemStats();
        return new KeyValues()
            .PutUtf("wid", equipment.Id)
            .PutInt("dmg", Round(stats, StatId.DAMAGE))
            .PutInt("mag", Round(stats, StatId.MAG_SIZE))
            .PutInt("iamg", Round(stats, StatId.INIT_AMMO_MAGS))
            .PutInt("amps", Round(stats, StatId.AMMO_PER_SHOT))
            .PutInt("btbs", Round(stats, StatId.BURST_BET_SHOTS))
            .PutFloat("rpowg", Round(stats, StatId.REQ_POWER_GAIN))
            .PutFloat("powg", Round(stats, StatId.POWER_GAIN_PER_DMG))
            .PutInt("ammo", Round((stats.GetStat(StatId.INIT_AMMO_MAGS).Value + 1) * stats.GetStat(StatId.MAG_SIZE).Value));
    }

    /// <summary>As a room knows him.</summary>
    public static Protocol.Rooms.Hero ToHero(this IPlayerHero playerHero)
    {
        var (config, stats) = (playerHero.Configuration, playerHero.CharacterStats);
        return new()
        {
            heroAvatarId = config.Id,
            health = Round(stats, StatId.HEALTH),
            speed = stats.GetStat(StatId.SPEED).Value,
            damage = Round(playerHero.GetWeaponEquipment(0).WeaponStats ?? new ItemStats(), StatId.DAMAGE),
            respawn_speed = Round(stats, StatId.RESPAWN_TIMER),
            healthRegen = Round(stats, StatId.HEALTHREGEN),
            powerUpCooldownTimer = Round(stats, StatId.ABILITYTIMER),
            level = config.Level,
            type = (int)config.HeroClass,
            heroSkinId = playerHero.HeroAvatar?.SkinId ?? "",
        };
    }

    public static PWPlayerConfig ToPlayerConfig(this IPlayerHero playerHero)
    {
        var (config, stats, avatar) = (playerHero.Configuration, playerHero.CharacterStats, playerHero.HeroAvatar);
        var made = new PWPlayerConfig
        {
            PlayerId = config.Id,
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
            if (equipment is Gun gun) (made.WeaponConfigs ??= []).Add(gun.ToWeaponConfig());
        made.WeaponConfig = made.WeaponConfigs?.ElementAtOrDefault(playerHero.GetWeaponEquipment(0).Slot);
        return made;
    }

    public static MMProjectileWeaponConfig ToWeaponConfig(this Gun gun)
    {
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

    public static PWBulletConfig ToBulletConfig(this BulletData bulletData, IItemStats weaponStats) => new()
    {
        bulletId = bulletData.Bid,
        bulletName = bulletData.bulletName,
        Size = bulletData.Size,
        Speed = weaponStats.GetStat(StatId.SPEED).Value,
        Damage = Round(weaponStats, StatId.DAMAGE),
        Lifetime = weaponStats.GetStat(StatId.LIFETIME).Value,
    };

    /// <summary>Halves go to the even neighbour.</summary>
    static int Round(float value) => (int)MathF.Round(value);
    static int Round(IItemStats stats, string id) => Round(stats.GetStat(id).Value);
    static int Floor(IItemStats stats, string id) => (int)MathF.Floor(stats.GetStat(id).Value);
}
