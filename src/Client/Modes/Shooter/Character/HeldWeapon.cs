using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The weapon in somebody's hand: set up for whoever holds it, and every shot told to the room.</summary>
public sealed class HeldWeapon(PWInputController controls)
{
    const float kInUse = 3, kStickHolds = 0.4f, kSlowerAlone = 5, kLeastPause = 0.1f;
    const int kMostParts = 12;
    const string kMuzzle = "gun_point_primary", kSuperMuzzle = "gun_point_secondary";

    ShooterWeapon? projectileWeapon;
    WeaponAim? weaponAim2D;
    AutoAim? weaponAutoAim2D;
    WeaponConfigurator? weaponConfigurator;
    Routine? _weaponOffCoroutine;
    bool _isWeaponUse;
    double mStickUntil;
    int mSavedAmmo = -1;
    /// <summary>That of the gun in his hand: another may be on its way.</summary>
    int mSlotInHand;

    public ShooterWeapon? Gun => projectileWeapon;
    public WeaponAim? Aim => weaponAim2D;
    public AutoAim? AutoAim => weaponAutoAim2D;
    public WeaponConfigurator? Configurator => weaponConfigurator;
    /// <summary>The part that turns, and is mirrored when he aims to the left.</summary>
    public Node? myWeapon => weaponAim2D?.Node;
    /// <summary>He has held a weapon before.</summary>
    public bool isInitWeapon { get; private set; }
    /// <summary>His player is cut off: he stands his ground and shoots at whoever comes near.</summary>
    public bool IsLeftAlone { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Kept => Game.ProfileManager;
    IGunLoadout? Loadout => controls.PlayerController.loadout;
    int Slot => controls.PlayerConfigurator.CurrentWeaponIndex;
    string _gunPoint => Slot != 0 ? kSuperMuzzle : kMuzzle;

    public static bool IsWeaponEquipped(WeaponHandler handler) => handler.CurrentWeapon.IsAlive();

    /// <summary>He has fired a moment ago.</summary>
    public bool IsWeaponUse() => _isWeaponUse;

    public void SetWeaponUse()
    {
        controls.Stop(_weaponOffCoroutine);
        _isWeaponUse = true;
        _weaponOffCoroutine = controls.Run(controls.DelayedCall(kInUse, () => _isWeaponUse = false));
    }

    /// <summary>Every new weapon is made ready before its first shot.</summary>
    public void OnWeaponChanged()
    {
        mSlotInHand = Slot;
        projectileWeapon = controls.PlayerWeapon.CurrentWeapon as ShooterWeapon;
        weaponAim2D = projectileWeapon?.Node.GetBelow<WeaponAim>(inactive: true);
        weaponAutoAim2D = projectileWeapon?.Node.GetBelow<AutoAim>(inactive: true);
        weaponConfigurator = projectileWeapon?.Node.Get<WeaponConfigurator>();
        if (projectileWeapon is null || weaponConfigurator is null || (controls.Player is null && !controls.IsOffline)) return;
        projectileWeapon.OwnerId = controls.Player?.Id ?? controls.playerID;
        projectileWeapon.InfiniteAmmo = HasEndlessStock;
        projectileWeapon.Used += OnUsed;
        PWDemoCharachterSwitcher.SetWeaponConfigurator(weaponConfigurator,
            controls.PlayerConfigurator.PlayerConfig, Slot, projectileWeapon.InfiniteAmmo ? -1 : TakeKnownAmmo());
        // a gift that fills his magazines outlasts a look at the super weapon
        if (controls.mainPlayer && Slot == 0 && projectileWeapon.InfiniteAmmo && controls.PowerUps.Magazines is > 1 and var magazines)
            weaponConfigurator.AddAmmo(magazines);
        SetProjectileLayers();
        SetWeaponSpawnPosition(projectileWeapon.SpawnHolder);
        if (weaponAutoAim2D is { } auto && weaponConfigurator.ProjectileConfig is { } config)
            (auto.ScanRadius, auto.ScanInterval) = (config.ScanRaduis, config.ScanInterval);
        SetRole();
        if (controls.mainPlayer) BecomeMine();
        isInitWeapon = true;
        ShowAmmo();
    }

    /// <summary>Who decides where it points and when it fires.</summary>
    public void SetRole()
    {
        if (projectileWeapon is null || weaponConfigurator?.ProjectileConfig is not { } config) return;
        bool isPlayedHere = controls.mainPlayer || controls.Player.IsMyBot();
        projectileWeapon.IsOwner = isPlayedHere || IsLeftAlone;
        // shots that are only replayed have waited on their own client
        (projectileWeapon.DelayBeforeUse, projectileWeapon.TimeBetweenUses) = IsLeftAlone
            ? (config.delayBeforeUse * kSlowerAlone, MathF.Max(kLeastPause, config.timeBetweenUses) * kSlowerAlone)
            : isPlayedHere ? (config.delayBeforeUse, config.timeBetweenUses) : (0, 0);
        var control = controls.Bot.IsOn || IsLeftAlone ? AimControl.Script : controls.mainPlayer ? AimControl.Mouse : AimControl.External;
        if (weaponAutoAim2D is { } auto)
        {
            auto.CanAim = false;
            auto.Forced = IsLeftAlone;
            auto.Shoots = IsLeftAlone;
            auto.Target = null;
            auto.ControlWithoutTarget = control;
        }
        weaponAim2D?.Control = control;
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
        (follow.Of, follow.Point) = (controls.Avatar, _gunPoint);
    }

    public void SetWeaponLaser()
    {
        if (projectileWeapon is not null && weaponConfigurator is not null)
            projectileWeapon.LaserDistance = weaponConfigurator.BulletRange / MathF.Max(1, GameSettingsManager.ConfigDetails.ConeOfVisionFactor);
    }

    /// <summary>Some sets of controls let my bullets fly to the edge of the picture.</summary>
    public void SetBulletRange(IGameControlsConfig layout)
    {
        if (!controls.mainPlayer) return;
        weaponConfigurator?.SetBulletRange(layout.BulletRangeToScreen ? Camera.Main?.View.Width / 2 : null);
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
        if (weaponAim2D is not { } aim || !controls.mainPlayer || controls.Bot.IsOn
            || controls.Thrower is { HoldsBackGun: true } || controls.Character.Input is not { } input)
            return;
        if (input.SecondaryMovement != Vector2.Zero)
        {
            mStickUntil = Clock.Now + kStickHolds;
            aim.Control = AimControl.SecondaryMovement;
        }
        else if (weaponAutoAim2D?.Target is null)
        {
            aim.Control = Clock.Now < mStickUntil ? AimControl.Script : AimControl.Mouse;
        }
    }

    public void SendFireData()
    {
        if (!controls.IsInitialised || projectileWeapon is null || controls.Player is not { } actor || !actor.IsPlayedHere()) return;
        var (at, aim, flip) = (controls.Node.WorldPosition, weaponAim2D?.Direction ?? Vector2.UnitX, myWeapon?.Scale ?? Vector2.One);
        actor.SendBulletFire(new WeaponAnimation
        {
            dirx = Thousandths.From(at.X),
            diry = Thousandths.From(at.Y),
            wsclx = (int)flip.X,
            wscly = (int)flip.Y,
            aimx = Thousandths.From(aim.X),
            aimy = Thousandths.From(aim.Y),
            ifr = controls.Facing.FacesRight,
            playerId = actor.Id,
        }, actor.IsBot(), mSlotInHand);
    }

    /// <summary>Magazines always go to the first weapon, also while the other is in hand.</summary>
    public void InitAmmoPowerUp(int iAmmoInc)
    {
        if (Slot == 0) weaponConfigurator?.AddAmmo(iAmmoInc);
        else if (Loadout is { } loadout && loadout.GetWeaponData(0) is { } first && loadout.GetAmmoData(0) is { } ammo)
            controls.PlayerWeapon.AmmoUpdated?.Invoke(first.Id,
                ammo.CurrentAmmo + iAmmoInc * (controls.PlayerConfigurator.PlayerConfig?.GetWeaponConfig(0)?.magazineSize ?? 0));
        ShowAmmo();
    }

    public bool IsPrimaryAmmoFull() => Loadout?.GetAmmoData(0) is { MaxAmmo: >= 1 } ammo && ammo.CurrentAmmo >= ammo.MaxAmmo && controls.mainPlayer;

    /// <summary>Who comes back into a match has the rounds that he had.</summary>
    public void InitAmmoSlot(bool rejoined) => mSavedAmmo = rejoined && Game.GetPowerUpSlotCount(Powerup.AMMO) is > 0 and var saved ? saved : -1;

    public void ShowAmmo()
    {
        if (controls.AmmoBar is not { } bar || projectileWeapon is null) return;
        bar.Shown = controls.mainPlayer && IsWeaponEquipped(controls.PlayerWeapon)
            && controls.PlayerWeapon.Permitted && controls.Character.Condition != CharacterCondition.Dead;
        bar.Value = projectileWeapon.MagazineSize > 0 ? (float)projectileWeapon.AmmoLoaded / projectileWeapon.MagazineSize : 0;
        SetAmmoBarPartition();
    }

    public void SetAmmoBarPartition() => controls.AmmoBar?.Parts = AmmoBarPartition;

    /// <summary>One part for each pull of the trigger, as long as they can be told apart.</summary>
    int AmmoBarPartition => projectileWeapon is { BurstLength: > 0, AmmoPerShot: > 0 } gun
        ? Math.Min(kMostParts, gun.MagazineSize / (gun.BurstLength * gun.AmmoPerShot))
        : 0;

    /// <summary>Only mine is counted here: the room counts super shots, and bots never run dry.</summary>
    bool HasEndlessStock => controls.IsOffline
        ? Slot == 0 || ZombieModeManager.Instance is not null
        : !controls.mainPlayer || (Loadout?.IsAmmoUnlimited(Slot) ?? true);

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
        projectileWeapon!.Damage = weaponConfigurator!.ProjectileConfig?.BulletConfig.Damage ?? 0;
        SetTargets(controls.BlueTeamConfig.LayerMask, controls.BlueTeamConfig.AutoAimLayerMask, true);
    }

    void SetTargets(Layers hits, Layers aimsAt, bool isBlue)
    {
        if (projectileWeapon is null) return;
        (projectileWeapon.HitLayers, projectileWeapon.BulletColor) = (hits, (isBlue ? controls.BlueTeamConfig : controls.RedTeamConfig).BulletColor);
        if (weaponAutoAim2D is not null) weaponAutoAim2D.Targets = aimsAt;
    }

    void BecomeMine()
    {
        var config = weaponConfigurator!.ProjectileConfig;
        PWDemoCharachterSwitcher.SetCameraPosition(config);
        PWDemoCharachterSwitcher.SetJoystickSettings(controls.PlayerConfigurator.Hero.GetWeaponEquipment(Slot));
        controls.PlayerConfigurator.SetConeOfVisionConfig(MathF.Max(GameSettingsManager.ConfigDetails.AimVisionRadius, config?.ScanRaduis ?? 0));
        controls.AutoAimRangeView.DrawRangeVisuals(weaponAutoAim2D?.ScanRadius ?? 0, false);
        if (weaponAutoAim2D is not null) weaponAutoAim2D.Marker = controls.AimMarker;
        SetWeaponLaser();
        if (MyPumbleWarsManager.Instance is { } hud)
        {
            hud.SetWeapon(projectileWeapon!, weaponAutoAim2D);
            controls.Run(SetWeaponAimConfigDelayed(hud));
            if (!isInitWeapon) hud.ToggleWeaponTextAssist(CanShowTextAssist());
        }
        // the set is chosen by the map, once; a change in the settings holds for the next weapon too
        if (GameControlsConfigManager.Instance is { } layouts && !isInitWeapon) layouts.SetGameControls();
        else GameControlsConfigManager.Instance?.ApplyControlConfig();
        if (GameControlsConfigManager.Instance?.GetCurrentControlConfig() is { } layout) SetBulletRange(layout);
        if (!isInitWeapon) return;
        GameActionManager.GunSwitchActions.OnSelectSecondaryWeapon?.Invoke(Slot == 1);
        GameActionManager.GunSwitchActions.OnSwitchWeapon?.Invoke();
    }

    static IEnumerator SetWeaponAimConfigDelayed(MyPumbleWarsManager hud)
    {
        yield return null;
        hud.SetWepaonAimSpeed();
        hud.SetWeaponAimAcceleration();
        hud.SetWeaponAimAssistConfig();
    }

    /// <summary>A shot begins: the room lets everybody else see it.</summary>
    void OnUsed()
    {
        if (controls.shotFx.IsAlive()) controls.shotFx.Play(projectileWeapon!.SpawnHolder?.WorldPosition);
        SetWeaponUse();
        if (projectileWeapon is { IsOwner: true }) SendFireData();
    }
}
