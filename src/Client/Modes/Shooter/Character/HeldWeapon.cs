using Protocol.Rooms;

namespace Client;

/// <summary>The weapon in somebody's hand: set up for whoever holds it, and every shot told to the room.</summary>
public sealed class HeldWeapon(PWInputController controls)
{
    const float kInUse = 3, kStickHolds = 0.4f, kSlowerAlone = 5, kLeastPause = 0.1f;
    const int kMostParts = 12;
    const string kMuzzle = "gun_point_primary", kSuperMuzzle = "gun_point_secondary";

    float mUsedUntil, mStickUntil;
    int mSavedAmmo = -1;

    public ShooterWeapon? Gun { get; private set; }
    public WeaponAim? Aim { get; private set; }
    public AutoAim? AutoAim { get; private set; }
    public WeaponConfigurator? Configurator { get; private set; }
    /// <summary>He has held a weapon before.</summary>
    public bool isInitWeapon { get; private set; }
    /// <summary>His player is cut off: he stands his ground and shoots at whoever comes near.</summary>
    public bool IsLeftAlone { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Kept => Game.ProfileManager;
    IGunLoadout? Loadout => controls.PlayerController.loadout;
    int Slot => controls.PlayerConfigurator.CurrentWeaponIndex;

    /// <summary>He has fired a moment ago.</summary>
    public bool IsWeaponUse() => Clock.Now < mUsedUntil;

    public void SetWeaponUse() => mUsedUntil = Clock.Now + kInUse;

    /// <summary>Every new weapon is made ready before its first shot.</summary>
    public void OnWeaponChanged()
    {
        Gun = controls.PlayerWeapon.CurrentWeapon as ShooterWeapon;
        Aim = Gun?.Node.GetBelow<WeaponAim>(inactive: true);
        AutoAim = Gun?.Node.GetBelow<AutoAim>(inactive: true);
        Configurator = Gun?.Node.Get<WeaponConfigurator>();
        if (Gun is null || Configurator is null || (controls.Player is null && !controls.IsOffline)) return;
        Gun.OwnerId = controls.Player?.Id ?? controls.playerID;
        Gun.InfiniteAmmo = HasEndlessStock;
        Gun.Used += OnUsed;
        PWDemoCharachterSwitcher.SetWeaponConfigurator(Configurator, controls.PlayerConfigurator.PlayerConfig, Slot, Gun.InfiniteAmmo ? -1 : TakeKnownAmmo());
        SetProjectileLayers();
        SetWeaponSpawnPosition(Gun.SpawnHolder);
        if (AutoAim is { } auto && Configurator.ProjectileConfig is { } config) (auto.ScanRadius, auto.ScanInterval) = (config.ScanRaduis, config.ScanInterval);
        SetRole();
        if (controls.mainPlayer) BecomeMine();
        isInitWeapon = true;
        ShowAmmo();
    }

    /// <summary>Who decides where it points and when it fires.</summary>
    public void SetRole()
    {
        if (Gun is null || Configurator?.ProjectileConfig is not { } config) return;
        bool isPlayedHere = controls.mainPlayer || controls.Player.IsMyBot();
        Gun.IsOwner = isPlayedHere || IsLeftAlone;
        // shots that are only replayed have waited on their own client
        (Gun.DelayBeforeUse, Gun.TimeBetweenUses) = IsLeftAlone ? (config.delayBeforeUse * kSlowerAlone, MathF.Max(kLeastPause, config.timeBetweenUses) * kSlowerAlone)
            : isPlayedHere ? (config.delayBeforeUse, config.timeBetweenUses) : (0, 0);
        var control = controls.Bot.IsOn || IsLeftAlone ? AimControl.Script : controls.mainPlayer ? AimControl.Mouse : AimControl.External;
        if (AutoAim is { } auto) (auto.CanAim, auto.Forced, auto.Shoots, auto.Target, auto.ControlWithoutTarget) = (false, IsLeftAlone, IsLeftAlone, null, control);
        if (Aim is not null) Aim.Control = control;
    }

    public void LeaveAlone(bool isAlone)
    {
        IsLeftAlone = isAlone;
        SetRole();
    }

    /// <summary>Whom its bullets hit, and their colour.</summary>
    public void SetProjectileLayers()
    {
        if (controls.Player is null) HurtByItself();
        else if (Game.IsBRGameMode()) SetWeaponPropertiesForBR();
        else SetWeaponPropertiesForTeams();
    }

    public void SetWeaponPropertiesForTeams()
    {
        var team = controls.Player?.PlayerIds()?.SquadId == Ids.SQUADB ? controls.BlueTeamConfig : controls.RedTeamConfig;
        SetTargets(team.LayerMask, team.AutoAimLayerMask, controls.IsShownBlue);
    }

    /// <summary>Everybody outside my squad fights everybody.</summary>
    public void SetWeaponPropertiesForBR()
    {
        var (blue, red) = (controls.BlueTeamConfig, controls.RedTeamConfig);
        if (controls.Player.IsInMySquad()) SetTargets(blue.LayerMask, blue.AutoAimLayerMask, true);
        else SetTargets(blue.LayerMask | red.LayerMask, blue.AutoAimLayerMask | red.AutoAimLayerMask, false);
    }

    /// <summary>Bullets come out of the toy that the figure holds.</summary>
    public void SetWeaponSpawnPosition(Node? holder)
    {
        if (holder is null) return;
        var follow = holder.Get<Follow>() ?? holder.Add<Follow>();
        (follow.Of, follow.Point) = (controls.Avatar, Slot != 0 ? kSuperMuzzle : kMuzzle);
    }

    public void SetWeaponLaser()
    {
        if (Gun is not null && Configurator is not null) Gun.LaserDistance = Configurator.BulletRange / MathF.Max(1, GameSettingsManager.ConfigDetails.ConeOfVisionFactor);
    }

    /// <summary>Some sets of controls let my bullets fly to the edge of the picture.</summary>
    public void SetBulletRange(IGameControlsConfig layout)
    {
        if (!controls.mainPlayer) return;
        Configurator?.SetBulletRange(layout.BulletRangeToScreen ? Camera.Main?.View.Width / 2 : null);
        SetWeaponLaser();
    }

    /// <summary>Words under my feet help those who have asked for them, and nobody else beyond his first heroes.</summary>
    public bool CanShowTextAssist()
    {
        Kept.HeroPlayedCount++;
        bool helps = Kept.isUserModifiedControls ? Kept.isWeaponTextAssistEnabled : Kept.HeroPlayedCount <= Kept.MaxWeaponAssistDisplayCount;
        if (helps != Kept.isWeaponTextAssistEnabled) Kept.isWeaponTextAssistEnabled = helps;
        return helps;
    }

    /// <summary>The mouse always aims; a stick that is pushed wins, and its last word holds until the shot is out.</summary>
    public void PointWhereThePlayerLooks()
    {
        if (Aim is not { } aim || !controls.mainPlayer || controls.Bot.IsOn || controls.Thrower is { HoldsBackGun: true } || controls.Character.Input is not { } input) return;
        if (input.SecondaryMovement != Vector2.Zero)
        {
            mStickUntil = Clock.Now + kStickHolds;
            aim.Control = AimControl.SecondaryMovement;
        }
        else if (AutoAim?.Target is null)
        {
            aim.Control = Clock.Now < mStickUntil ? AimControl.Script : AimControl.Mouse;
        }
    }

    public void SendFireData()
    {
        if (!controls.IsInitialised || Gun is null || controls.Player is not { } actor || !actor.IsPlayedHere()) return;
        var (at, aim) = (controls.Node.WorldPosition, Aim?.Direction ?? Vector2.UnitX);
        actor.SendBulletFire(new WeaponAnimation
        {
            dirx = Thousandths.From(at.X),
            diry = Thousandths.From(at.Y),
            wsclx = (int)Gun.Node.Scale.X,
            wscly = (int)Gun.Node.Scale.Y,
            aimx = Thousandths.From(aim.X),
            aimy = Thousandths.From(aim.Y),
            ifr = controls.Facing.FacesRight,
            playerId = actor.Id,
        }, actor.IsBot(), Loadout?.GetEquippedItemSlot() ?? 0);
    }

    /// <summary>Magazines always go to the first weapon, also while the other is in hand.</summary>
    public void InitAmmoPowerUp(int iAmmoInc)
    {
        if (Slot == 0) Configurator?.AddAmmo(iAmmoInc);
        else if (Loadout is { } loadout && loadout.GetWeaponData(0) is { } first && loadout.GetAmmoData(0) is { } ammo)
            controls.PlayerWeapon.AmmoUpdated?.Invoke(first.Id, ammo.CurrentAmmo + iAmmoInc * (controls.PlayerConfigurator.PlayerConfig?.GetWeaponConfig(0)?.magazineSize ?? 0));
        ShowAmmo();
    }

    public bool IsPrimaryAmmoFull() => Loadout?.GetAmmoData(0) is { MaxAmmo: >= 1 } ammo && ammo.CurrentAmmo >= ammo.MaxAmmo && controls.mainPlayer;

    /// <summary>Who comes back into a match has the rounds that he had.</summary>
    public void InitAmmoSlot(bool rejoined) => mSavedAmmo = rejoined && Game.GetPowerUpSlotCount(Powerup.AMMO) is > 0 and var saved ? saved : -1;

    public void ShowAmmo()
    {
        if (controls.AmmoBar is not { } bar || Gun is null) return;
        bar.Shown = controls.mainPlayer && controls.PlayerWeapon.Permitted && controls.Character.Condition != CharacterCondition.Dead;
        bar.Value = Gun.MagazineSize > 0 ? (float)Gun.AmmoLoaded / Gun.MagazineSize : 0;
        SetAmmoBarPartition();
    }

    public void SetAmmoBarPartition()
    {
        if (controls.AmmoBar is not { } bar || Gun is null) return;
        int use = Gun.BurstLength * Gun.AmmoPerShot;
        bar.Parts = use > 0 ? Math.Min(kMostParts, Gun.MagazineSize / use) : 0;
    }

    /// <summary>Only mine is counted here: the room counts super shots, and bots never run dry.</summary>
    bool HasEndlessStock => controls.IsOffline ? Slot == 0 || ZombieModeManager.Instance is not null : !controls.mainPlayer || (Loadout?.IsAmmoUnlimited(Slot) ?? true);

    int TakeKnownAmmo()
    {
        if (Slot != 0 || mSavedAmmo < 0) return Loadout?.GetAmmoData(Slot)?.CurrentAmmo ?? -1;
        int saved = mSavedAmmo;
        mSavedAmmo = -1;
        return saved;
    }

    /// <summary>Without a room the bullets themselves do the damage.</summary>
    void HurtByItself()
    {
        Gun!.Damage = Configurator!.ProjectileConfig?.BulletConfig.Damage ?? 0;
        SetTargets(controls.BlueTeamConfig.LayerMask, controls.BlueTeamConfig.AutoAimLayerMask, true);
    }

    void SetTargets(Layers hits, Layers aimsAt, bool isBlue)
    {
        if (Gun is null) return;
        (Gun.HitLayers, Gun.BulletColor) = (hits, (isBlue ? controls.BlueTeamConfig : controls.RedTeamConfig).BulletColor);
        if (AutoAim is not null) AutoAim.Targets = aimsAt;
    }

    void BecomeMine()
    {
        var config = Configurator!.ProjectileConfig;
        PWDemoCharachterSwitcher.SetCameraPosition(config);
        PWDemoCharachterSwitcher.SetJoystickSettings(controls.PlayerConfigurator.Hero.GetWeaponEquipment(Slot));
        controls.PlayerConfigurator.SetConeOfVisionConfig(MathF.Max(GameSettingsManager.ConfigDetails.AimVisionRadius, config?.ScanRaduis ?? 0));
        controls.AutoAimRangeView.DrawRangeVisuals(AutoAim?.ScanRadius ?? 0, false);
        if (AutoAim is not null) AutoAim.Marker = controls.AimMarker;
        SetWeaponLaser();
        if (MyPumbleWarsManager.Instance is { } hud)
        {
            hud.SetWeapon(Gun!, AutoAim);
            if (!isInitWeapon) hud.ToggleWeaponTextAssist(CanShowTextAssist());
        }
        // the set is chosen by the map, once; a change in the settings holds for the next weapon too
        if (GameControlsConfigManager.Instance is { } layouts && !isInitWeapon) layouts.SetGameControls();
        else GameControlsConfigManager.Instance?.ApplyControlConfig();
        if (GameControlsConfigManager.Instance?.GetCurrentControlConfig() is { } layout) SetBulletRange(layout);
        if (!isInitWeapon) return;
        controls.OnSelectSecondaryWeapon(Slot == 1);
        controls.OnSwitchWeapon();
    }

    /// <summary>A shot begins: the room lets everybody else see it.</summary>
    void OnUsed()
    {
        if (controls.shotFx.IsAlive()) controls.shotFx.Play(Gun!.SpawnHolder?.WorldPosition);
        SetWeaponUse();
        if (Gun is { IsOwner: true }) SendFireData();
    }
}
