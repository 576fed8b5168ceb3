using Protocol.Rooms;

namespace Client;

/// <summary>Turns a character into the hero that it plays: appearance, stats and weapons. Also sets the local player's camera and controls.</summary>
public static class PWDemoCharachterSwitcher
{
    const string kOldFirstHero = "1", kFirstHero = "IGS-1-1";
    const float kZoomTime = 0.4f;

    public static MMPlayerConfig Ghost => Content.Get<MMPlayerConfig>("GhostSkin")!;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Creates the hero that a player has chosen, with the stats from the room.</summary>
    public static IPlayerHero? BuildPlayerHero(Actor actor)
    {
        if (actor.GetHeroData() is not { } hero) return null;
        string id = hero.heroAvatarId == kOldFirstHero ? kFirstHero : hero.heroAvatarId;
        if (Game.HeroManager?.BuildPlayerHero(id, hero.heroSkinId, itemInventory: null) is not { } playerHero) return null;
        SetCharacterStats(hero, playerHero);
        foreach (var (slot, weapon) in actor.GetWeapons() ?? [])
            if (int.TryParse(slot, out int number)) SetWeaponStats(weapon, number, playerHero);
        return playerHero;
    }

    public static void SetCharacterStats(Hero hero, IPlayerHero playerHero) =>
        Set(playerHero.CharacterStats, (StatId.HEALTH, hero.health), (StatId.HEALTHREGEN, hero.healthRegen),
            (StatId.SPEED, hero.speed), (StatId.RESPAWN_TIMER, hero.respawn_speed));

    public static void SetWeaponStats(HeroWeapon weapon, int slot, IPlayerHero playerHero)
    {
        if (playerHero.GetEquipment(slot, PlayerHeroExtensions.kGun)?.WeaponStats is not { } stats) return;
        // A longer range means that the shots live longer.
        Set(stats, (StatId.DAMAGE, weapon.Damage), (StatId.AMMO, weapon.Ammo), (StatId.INIT_AMMO_MAGS, weapon.InitAmmonInMag),
            (StatId.MAG_SIZE, weapon.MagSize), (StatId.POWER_GAIN_PER_DMG, weapon.PowerGained), (StatId.REQ_POWER_GAIN, weapon.RequiredPowerPoints),
            (StatId.LIFETIME, stats.GetStat(StatId.LIFETIME).Value * (1 + weapon.Farther)));
    }

    public static void SetCharacter(Actor playerActor, PWInputController controls, int weaponSlot)
    {
        if (BuildPlayerHero(playerActor) is { } hero) SetPlayerConfigurator(controls, weaponSlot, hero);
    }

    public static void SetPlayerConfigurator(PWInputController controls, int weaponSlot, IPlayerHero heroData)
    {
        controls.PlayerConfigurator.Hero = heroData;
        controls.PlayerConfigurator.PlayerConfig = heroData.ToPlayerConfig();
        if (heroData.HeroAvatar is { } look)
        {
            SetPlayerSkin(look.GetSkinName(isPrimary: weaponSlot == 0), controls.Avatar, Content.Get<SkeletonData>(look.SkeletonId));
            SetAnimator(controls.Character.Animator, Content.Get<AnimatorData>(look.AnimatorId));
        }
        controls.PlayerConfigurator.ApplyConfig(weaponSlot);
    }

    /// <summary>Turns the character into a hero with the primary weapon in hand. For scenes without a room.</summary>
    public static void SetBotCharachter(IPlayerHero hero, PWInputController controls) => SetPlayerConfigurator(controls, weaponSlot: 0, hero);

    /// <summary>
    /// Changes the weapon in hand and updates its stats from the room. If the player has chosen another hero, that only counts from the next respawn.
    /// </summary>
    public static void SetPlayerConfiguratorForWeapon(Actor playerActor, PWInputController controls, int weaponSlot)
    {
        var configurator = controls.PlayerConfigurator;
        if (BuildPlayerHero(playerActor) is { } hero && hero.Configuration.Id == configurator.PlayerConfig?.PlayerId)
        {
            configurator.Hero = hero;
            configurator.PlayerConfig = hero.ToPlayerConfig();
        }
        SetPlayerConfiguratorForWeaponOffline(controls, weaponSlot);
    }

    /// <summary>Changes the weapon in hand. The hero stays as it is.</summary>
    public static void SetPlayerConfiguratorForWeaponOffline(PWInputController controls, int weaponSlot)
    {
        string? skin = controls.PlayerConfigurator.Hero?.HeroAvatar?.GetSkinName(isPrimary: weaponSlot == 0);
        if (skin is not null) SetPlayerSkin(skin, controls.Avatar, skeletonData: null);
        controls.PlayerConfigurator.SetWeapon(weaponSlot);
    }

    /// <param name="currentAmmo">Rounds that the weapon gets, loaded and in stock; negative for as many as a new weapon has.</param>
    public static void SetWeaponConfigurator(WeaponConfigurator? weaponConfigurator, PWPlayerConfig? playerConfig, int slot, int currentAmmo = -1)
    {
        var config = playerConfig?.WeaponConfig;
        // A character without a weapon for this slot gets its last one.
        if (playerConfig?.WeaponConfigs is { Count: > 0 } all) config = all[Math.Min(slot, all.Count - 1)];
        if (weaponConfigurator is null || config is null) return;
        weaponConfigurator.SetConfig(config);
        weaponConfigurator.ApplyConfig(currentAmmo);
    }

    public static void SetPlayerSkin(string skinName, Skeleton spineGraphic, SkeletonData? skeletonData)
    {
        if (skeletonData is not null)
        {
            spineGraphic.Data = skeletonData;
            // The new skeleton resets the figure to its Skin, which is still that of the last hero.
            spineGraphic.Skin = skinName;
        }
        spineGraphic.Wear(skinName);
    }

    /// <summary>Makes the figure look like a ghost, as all spectators do.</summary>
    public static void SetSpectatorSkin(Skeleton figure)
    {
        figure.Skin = Ghost.SkinName;
        figure.Color = Ghost.SkinColor;
        SetAnimator(figure.Node.Get<Animator>(), Ghost.SkinAnimator);
    }

    public static void SetAnimator(Animator? animator, AnimatorData? runtimeAnimator)
    {
        if (animator is not null && runtimeAnimator is not null) animator.Data = runtimeAnimator;
    }

    /// <summary>Zooms the camera to the size that suits the weapon and the map.</summary>
    public static void SetCameraPosition(MMProjectileWeaponConfig? weapon)
    {
        if (weapon is null || Camera.Main is not { } camera) return;
        float wanted = weapon.CameraOrthographicSize * GetCameraSizeMultiplierForCurrentMap();
        if (wanted > 0 && MathF.Abs(camera.Size - wanted) > 0.01f) Tween.Value(camera, camera.Size, wanted, kZoomTime, size => camera.Size = size);
    }

    public static float GetCameraSizeMultiplierForCurrentMap() => Game.Map switch
    {
        GameMap.PUMBLE_WAR or GameMap.RUMBLE_CITY => GameSettingsManager.ConfigDetails.PumbleWarMapCameraMultiplier,
        GameMap.MUMBAI_MAP or GameMap.MUMBAI_BR => GameSettingsManager.ConfigDetails.MumbaiMapCameraMultiplier,
        _ => 1,
    };

    /// <summary>Applies the control settings that suit the gun, unless the player has changed them.</summary>
    public static void SetJoystickSettings(Gun gun)
    {
        var prefs = Game.ProfileManager;
        if (gun.GunConfiguration is not null && !prefs.isUserModifiedControls)
        {
            // A setting that already suits the gun isn't stored. As long as the player has no stored value, the game's default applies, even if it changes
            // later.
            if (prefs.isSpamShooting != gun.AllowContinuousShoot) prefs.isSpamShooting = gun.AllowContinuousShoot;
            if (prefs.isAutoAim != gun.AllowAutoAim) prefs.isAutoAim = gun.AllowAutoAim;
        }
        MyPumbleWarsManager.Instance?.SetJoystickSkin(prefs.isSpamShooting);
    }

    static void Set(IItemStats stats, params ReadOnlySpan<(string Id, float Value)> values)
    {
        foreach (var (id, value) in values) stats.SetStat(id, new Stat(id, value));
    }
}
