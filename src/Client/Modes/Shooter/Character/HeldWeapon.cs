using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Sets up the weapon in a character's hand, and reports its shots to the room.</summary>
public sealed class HeldWeapon(PWInputController controls)
{
    const float kInUseTime = 3, kJoystickAimTime = 0.4f, kMinPause = 0.1f;
    /// <summary>Factor by which the weapon of a disconnected player waits longer before and between its shots.</summary>
    const float kUnattendedSlowdown = 5;
    const int kPrimarySlot = (int)WeaponSlotType.PRIMARY, kSuperSlot = (int)WeaponSlotType.SECONDARY;
    const int kMaxAmmoBarParts = 12;
    /// <summary>Stands for as many rounds as a new weapon has.</summary>
    const int kAmmoOfNewWeapon = -1;
    const string kMuzzle = "gun_point_primary", kSuperMuzzle = "gun_point_secondary";

    ShooterWeapon? projectileWeapon;
    WeaponAim? weaponAim2D;
    AutoAim? weaponAutoAim2D;
    WeaponConfigurator? weaponConfigurator;
    Routine? _weaponOffCoroutine;
    bool _isWeaponUse;
    double mJoystickAimUntil;
    /// <summary>Ammunition of the primary weapon from before a rejoin, until the weapon has got it back; null if there is none.</summary>
    int? mSavedAmmo;
    /// <summary>Slot of the weapon in hand. While another weapon is loading, <see cref="Slot"/> is already the slot of that one.</summary>
    int mSlotInHand;

    public ShooterWeapon? Gun => projectileWeapon;
    public WeaponAim? Aim => weaponAim2D;
    public AutoAim? AutoAim => weaponAutoAim2D;
    public WeaponConfigurator? Configurator => weaponConfigurator;
    /// <summary>The part of the weapon that turns. It is mirrored when it points to the left.</summary>
    public Node? myWeapon => weaponAim2D?.Node;
    /// <summary>True once the character has held a weapon.</summary>
    public bool isInitWeapon { get; private set; }
    /// <summary>True while the player is disconnected: the character stays where it is and shoots at enemies who come near.</summary>
    public bool IsUnattended { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Prefs => Game.ProfileManager;
    IGunLoadout? Loadout => controls.PlayerController.loadout;
    int Slot => controls.PlayerConfigurator.CurrentWeaponIndex;
    string _gunPoint => Slot == kPrimarySlot ? kMuzzle : kSuperMuzzle;
    bool IsPlayedHere => controls.mainPlayer || controls.Player.IsMyBot();

    /// <summary>What aims the weapon while the auto aim has no target: a script, the local player's mouse, or the uploads of another client.</summary>
    AimControl UsualAimControl
    {
        get
        {
            if (controls.Bot.IsOn || IsUnattended) return AimControl.Script;
            return controls.mainPlayer ? AimControl.Mouse : AimControl.External;
        }
    }

    public static bool IsWeaponEquipped(WeaponHandler handler) => handler.CurrentWeapon.IsAlive();

    /// <summary>Whether the character has fired in the last few seconds.</summary>
    public bool IsWeaponUse() => _isWeaponUse;

    public void SetWeaponUse()
    {
        controls.Stop(_weaponOffCoroutine);
        _isWeaponUse = true;
        _weaponOffCoroutine = controls.Run(controls.DelayedCall(kInUseTime, () => _isWeaponUse = false));
    }

    /// <summary>Called when the character holds another weapon. Sets it up before its first shot.</summary>
    public void OnWeaponChanged()
    {
        mSlotInHand = Slot;
        projectileWeapon = controls.PlayerWeapon.CurrentWeapon as ShooterWeapon;
        weaponAim2D = projectileWeapon?.Node.GetBelow<WeaponAim>(includeInactive: true);
        weaponAutoAim2D = projectileWeapon?.Node.GetBelow<AutoAim>(includeInactive: true);
        weaponConfigurator = projectileWeapon?.Node.Get<WeaponConfigurator>();
        if (projectileWeapon is null || weaponConfigurator is null) return;
        if (controls.Player is null && !controls.IsOffline) return;
        projectileWeapon.OwnerId = controls.Player?.Id ?? controls.playerID;
        projectileWeapon.InfiniteAmmo = HasEndlessStock;
        projectileWeapon.Used += OnUsed;
        ApplyStatsAndAmmo(projectileWeapon, weaponConfigurator);
        SetProjectileLayers();
        SetWeaponSpawnPosition(projectileWeapon.SpawnHolder);
        if (weaponAutoAim2D is { } auto && weaponConfigurator.ProjectileConfig is { } config)
        {
            auto.ScanRadius = config.ScanRaduis;
            auto.ScanInterval = config.ScanInterval;
        }
        SetRole();
        if (controls.mainPlayer) SetUpForLocalPlayer();
        isInitWeapon = true;
        ShowAmmo();
    }

    /// <summary>Gives the weapon the stats of the hero, and the ammunition that is left for it.</summary>
    void ApplyStatsAndAmmo(ShooterWeapon weapon, WeaponConfigurator configurator)
    {
        int ammo = weapon.InfiniteAmmo ? kAmmoOfNewWeapon : TakeAmmoLeft();
        PWDemoCharachterSwitcher.SetWeaponConfigurator(configurator, controls.PlayerConfigurator.PlayerConfig, Slot, ammo);
        // If the stock is unlimited, an ammo power-up enlarges the magazine. That still holds after a change to the super weapon and back.
        bool isMyPrimary = controls.mainPlayer && Slot == kPrimarySlot;
        if (isMyPrimary && weapon.InfiniteAmmo && controls.PowerUps.Magazines > 1) configurator.AddAmmo(controls.PowerUps.Magazines);
    }

    /// <summary>Determines who aims and fires the weapon: the local player, a script, or another client.</summary>
    public void SetRole()
    {
        if (projectileWeapon is null || weaponConfigurator?.ProjectileConfig is not { } config) return;
        projectileWeapon.IsOwner = IsPlayedHere || IsUnattended;
        SetPauses(projectileWeapon, config);
        var control = UsualAimControl;
        if (weaponAutoAim2D is { } auto)
        {
            // The HUD allows the auto aim for a moment when the player taps the aim joystick.
            auto.CanAim = false;
            auto.Forced = IsUnattended;
            auto.Shoots = IsUnattended;
            auto.Target = null;
            auto.ControlWithoutTarget = control;
        }
        weaponAim2D?.Control = control;
    }

    public void SetUnattended(bool isUnattended)
    {
        IsUnattended = isUnattended;
        SetRole();
    }

    /// <summary>Determines whom the bullets hit, and their colour.</summary>
    public void SetProjectileLayers()
    {
        if (controls.Player is null) SetWeaponPropertiesOffline();
        else if (Game.IsBRGameMode()) SetWeaponPropertiesForBR();
        else SetWeaponPropertiesForTeams();
    }

    public void SetWeaponPropertiesForTeams()
    {
        // The squad decides whom the bullets hit, but not their colour, since a red squad can be shown in blue.
        var team = controls.Player?.PlayerIds()?.SquadId == Ids.SQUADB ? controls.BlueTeamConfig : controls.RedTeamConfig;
        SetTargets(team.LayerMask, team.AutoAimLayerMask, controls.IsShownBlue);
    }

    /// <summary>Sets whom the bullets hit in a battle royale, and their colour. Bullets of the local player's squad don't hit its members.</summary>
    public void SetWeaponPropertiesForBR()
    {
        var blue = controls.BlueTeamConfig;
        var red = controls.RedTeamConfig;
        // The layer masks of a team contain its opponents. All other squads also shoot at each other.
        if (controls.Player.IsInMySquad()) SetTargets(blue.LayerMask, blue.AutoAimLayerMask, isBlue: true);
        else SetTargets(blue.LayerMask | red.LayerMask, blue.AutoAimLayerMask | red.AutoAimLayerMask, isBlue: false);
    }

    /// <summary>Makes the bullets start at the muzzle of the weapon that the figure is drawn with.</summary>
    public void SetWeaponSpawnPosition(Node? holder)
    {
        if (holder is null) return;
        var follow = holder.Get<Follow>() ?? holder.Add<Follow>();
        follow.Of = controls.Avatar;
        follow.Point = _gunPoint;
    }

    /// <summary>Sets the length of the laser: the range of the bullets, divided by a factor from the game's settings.</summary>
    public void SetWeaponLaser()
    {
        if (projectileWeapon is not null && weaponConfigurator is not null)
            projectileWeapon.LaserDistance = weaponConfigurator.BulletRange / MathF.Max(1, GameSettingsManager.ConfigDetails.ConeOfVisionFactor);
    }

    /// <summary>Sets the range of the local player's bullets. With some control layouts they fly to the edge of the screen.</summary>
    public void SetBulletRange(IGameControlsConfig layout)
    {
        if (!controls.mainPlayer) return;
        // Null stands for the weapon's own range.
        float? rangeOfLayout = layout.BulletRangeToScreen ? Camera.Main?.View.Width / 2 : null;
        weaponConfigurator?.SetBulletRange(rangeOfLayout);
        SetWeaponLaser();
    }

    /// <summary>Counts the match, and shows or hides the hints below the character that explain the controls. The setting is updated accordingly.</summary>
    void SetUpTextAssist(MyPumbleWarsManager hud)
    {
        Prefs.HeroPlayedCount++;
        bool helps = CanShowTextAssist();
        if (helps != Prefs.isWeaponTextAssistEnabled) Prefs.isWeaponTextAssistEnabled = helps;
        hud.ToggleWeaponTextAssist(helps);
    }

    /// <summary>Whether hints below the character explain the controls. If the player has changed the controls, the setting decides.</summary>
    public bool CanShowTextAssist()
    {
        if (Prefs.isUserModifiedControls) return Prefs.isWeaponTextAssistEnabled;
        // The hints are meant for a player's first matches. At present, the number of these matches is 0, so only players who switch the hints on see them.
        return Prefs.HeroPlayedCount <= Prefs.MaxWeaponAssistDisplayCount;
    }

    /// <summary>
    /// Chooses what aims the local player's weapon. The joystick does while it is pushed, and its last direction holds for a moment longer. Otherwise
    /// the mouse aims, unless the auto aim has a target.
    /// </summary>
    public void PointWhereThePlayerLooks()
    {
        if (!controls.mainPlayer || controls.Bot.IsOn || controls.Thrower is { HoldsBackGun: true }) return;
        if (weaponAim2D is not { } aim || controls.Character.Input is not { } input) return;
        if (input.SecondaryMovement != Vector2.Zero)
        {
            mJoystickAimUntil = Clock.Now + kJoystickAimTime;
            aim.Control = AimControl.SecondaryMovement;
        }
        else if (weaponAutoAim2D?.Target is null)
        {
            // With `Script`, the weapon keeps the last direction, since no script sets another one.
            aim.Control = Clock.Now < mJoystickAimUntil ? AimControl.Script : AimControl.Mouse;
        }
    }

    public void SendFireData()
    {
        if (!controls.IsInitialised || projectileWeapon is null) return;
        if (controls.Player is not { } actor || !actor.IsPlayedHere()) return;
        var at = controls.Node.WorldPosition;
        var aim = weaponAim2D?.Direction ?? Vector2.UnitX;
        var flip = myWeapon?.Scale ?? Vector2.One;
        actor.SendBulletFire(new WeaponAnimation
        {
            // Despite their names, these two hold the position.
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

    /// <summary>Adds magazines to the primary weapon, even if the super weapon is in hand. If ammo is unlimited, enlarges the magazine instead.</summary>
    public void InitAmmoPowerUp(int iAmmoInc)
    {
        if (Slot == kPrimarySlot) weaponConfigurator?.AddAmmo(iAmmoInc);
        else AddAmmoToStowedPrimary(iAmmoInc);
        ShowAmmo();
    }

    void AddAmmoToStowedPrimary(int magazines)
    {
        if (Loadout is not { } loadout || loadout.GetWeaponData(kPrimarySlot) is not { } primary) return;
        if (loadout.GetAmmoData(kPrimarySlot) is not { } ammo) return;
        int magazineSize = controls.PlayerConfigurator.PlayerConfig?.GetWeaponConfig(kPrimarySlot)?.magazineSize ?? 0;
        // The loadout listens to this event. It keeps the ammunition of a weapon that isn't in hand.
        controls.PlayerWeapon.AmmoUpdated?.Invoke(primary.Id, ammo.CurrentAmmo + magazines * magazineSize);
    }

    /// <summary>Whether the local player can't carry more ammunition for the primary weapon. Always false for others, whose ammunition isn't counted.</summary>
    public bool IsPrimaryAmmoFull() => controls.mainPlayer && Loadout?.GetAmmoData(kPrimarySlot) is { MaxAmmo: >= 1 } ammo && ammo.CurrentAmmo >= ammo.MaxAmmo;

    /// <summary>Reads the ammunition that the player had before a rejoin. The primary weapon gets it when it is set up.</summary>
    public void InitAmmoSlot(bool rejoined)
    {
        int saved = rejoined ? Game.GetPowerUpSlotCount(Powerup.AMMO) : 0;
        mSavedAmmo = saved > 0 ? saved : null;
    }

    public void ShowAmmo()
    {
        if (controls.AmmoBar is not { } bar || projectileWeapon is null) return;
        bool canShoot = IsWeaponEquipped(controls.PlayerWeapon) && controls.PlayerWeapon.Permitted && controls.Character.Condition != CharacterCondition.Dead;
        bar.Shown = controls.mainPlayer && canShoot;
        bar.Value = projectileWeapon.MagazineSize > 0 ? (float)projectileWeapon.AmmoLoaded / projectileWeapon.MagazineSize : 0;
        SetAmmoBarPartition();
    }

    public void SetAmmoBarPartition() => controls.AmmoBar?.Parts = AmmoBarPartition;

    /// <summary>Number of parts of the ammo bar: one for each pull of the trigger, up to a limit.</summary>
    int AmmoBarPartition
    {
        get
        {
            if (projectileWeapon is not { BurstLength: > 0, AmmoPerShot: > 0 } gun) return 0;
            int ammoPerPull = gun.BurstLength * gun.AmmoPerShot;
            return Math.Min(kMaxAmmoBarParts, gun.MagazineSize / ammoPerPull);
        }
    }

    /// <summary>
    /// True if the weapon's stock of ammunition is never used up on this client. Only the local player's stock is counted here, and only if it is limited.
    /// </summary>
    bool HasEndlessStock
    {
        get
        {
            if (controls.IsOffline) return Slot == kPrimarySlot || ZombieModeManager.Instance is not null;
            return !controls.mainPlayer || (Loadout?.IsAmmoUnlimited(Slot) ?? true);
        }
    }

    void SetPauses(ShooterWeapon weapon, MMProjectileWeaponConfig config)
    {
        if (IsUnattended)
        {
            weapon.DelayBeforeUse = config.delayBeforeUse * kUnattendedSlowdown;
            weapon.TimeBetweenUses = MathF.Max(kMinPause, config.timeBetweenUses) * kUnattendedSlowdown;
            return;
        }
        // Shots that are only replayed have already waited on the client that fired them.
        weapon.DelayBeforeUse = IsPlayedHere ? config.delayBeforeUse : 0;
        weapon.TimeBetweenUses = IsPlayedHere ? config.timeBetweenUses : 0;
    }

    /// <summary>
    /// Returns how many rounds the weapon has left, in magazine and stock, or <see cref="kAmmoOfNewWeapon"/>. After a rejoin, the primary weapon first
    /// gets the rounds that it had before.
    /// </summary>
    int TakeAmmoLeft()
    {
        if (Slot == kPrimarySlot && mSavedAmmo is { } saved)
        {
            mSavedAmmo = null;
            return saved;
        }
        return Loadout?.GetAmmoData(Slot)?.CurrentAmmo ?? kAmmoOfNewWeapon;
    }

    /// <summary>Sets whom the bullets hit in a scene without a room, and their damage, which the room decides in a match.</summary>
    void SetWeaponPropertiesOffline()
    {
        projectileWeapon!.Damage = weaponConfigurator!.ProjectileConfig?.BulletConfig.Damage ?? 0;
        SetTargets(controls.BlueTeamConfig.LayerMask, controls.BlueTeamConfig.AutoAimLayerMask, isBlue: true);
    }

    void SetTargets(Layers hits, Layers aimsAt, bool isBlue)
    {
        if (projectileWeapon is null) return;
        projectileWeapon.HitLayers = hits;
        projectileWeapon.BulletColor = isBlue ? controls.BlueTeamConfig.BulletColor : controls.RedTeamConfig.BulletColor;
        if (weaponAutoAim2D is not null) weaponAutoAim2D.Targets = aimsAt;
    }

    void SetUpForLocalPlayer()
    {
        bool isFirstWeapon = !isInitWeapon;
        var config = weaponConfigurator!.ProjectileConfig;
        PWDemoCharachterSwitcher.SetCameraPosition(config);
        PWDemoCharachterSwitcher.SetJoystickSettings(controls.PlayerConfigurator.Hero.GetWeaponEquipment(Slot));
        controls.PlayerConfigurator.SetConeOfVisionConfig(MathF.Max(GameSettingsManager.ConfigDetails.AimVisionRadius, config?.ScanRaduis ?? 0));
        controls.AutoAimRangeView.DrawRangeVisuals(weaponAutoAim2D?.ScanRadius ?? 0, show: false);
        if (weaponAutoAim2D is not null) weaponAutoAim2D.Marker = controls.AimMarker;
        SetWeaponLaser();
        if (MyPumbleWarsManager.Instance is { } hud)
        {
            hud.SetWeapon(projectileWeapon!, weaponAutoAim2D);
            controls.Run(SetWeaponAimConfigDelayed(hud));
            if (isFirstWeapon) SetUpTextAssist(hud);
        }
        if (GameControlsConfigManager.Instance is { } layouts)
        {
            // The map determines the control layout when the first weapon is taken. That layout is then applied to each later weapon.
            if (isFirstWeapon) layouts.SetGameControls();
            else layouts.ApplyControlConfig();
            SetBulletRange(layouts.GetCurrentControlConfig());
        }
        // The first weapon isn't a change of weapons, so nothing is shown or heard.
        if (isFirstWeapon) return;
        GameActionManager.GunSwitchActions.OnSelectSecondaryWeapon?.Invoke(Slot == kSuperSlot);
        GameActionManager.GunSwitchActions.OnSwitchWeapon?.Invoke();
    }

    /// <summary>Sets how the aim joystick turns the weapon, from the next frame on.</summary>
    static IEnumerator SetWeaponAimConfigDelayed(MyPumbleWarsManager hud)
    {
        yield return null;
        hud.SetWepaonAimSpeed();
        hud.SetWeaponAimAcceleration();
        hud.SetWeaponAimAssistConfig();
    }

    /// <summary>Called when a shot begins. If this client controls the character, reports the shot to the room, which shows it to the other players.</summary>
    void OnUsed()
    {
        if (controls.shotFx.IsAlive()) controls.shotFx.Play(projectileWeapon!.SpawnHolder?.WorldPosition);
        SetWeaponUse();
        if (projectileWeapon is { IsOwner: true }) SendFireData();
    }
}
