using Protocol.Rooms;

namespace Client;

/// <summary>The weapon in somebody's hand: set up for whoever holds it, and every shot told to the room.</summary>
public sealed class HeldWeapon(PWInputController controls)
{
    const float kInUse = 3, kStickHolds = 0.4f;
    const string kMuzzle = "gun_point_primary", kSuperMuzzle = "gun_point_secondary";

    float mUsedUntil, mStickUntil;

    public ShooterWeapon? Gun { get; private set; }
    public WeaponAim? Aim { get; private set; }
    public AutoAim? AutoAim { get; private set; }
    public WeaponConfigurator? Configurator { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static IGunLoadout? MyLoadout => PWGameManager.Instance?.Loadout;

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

        int slot = controls.PlayerConfigurator.CurrentWeaponIndex;
        if (controls.PlayerConfigurator.PlayerConfig?.GetWeaponConfig(slot) is { } config)
        {
            Configurator.SetConfig(config);
            Configurator.ApplyConfig(slot == 0 ? -1 : controls.PlayerController.loadout?.GetAmmoData(slot)?.CurrentAmmo ?? -1);
        }
        Gun.OwnerId = controls.Player?.Id ?? controls.playerID;
        Gun.InfiniteAmmo = slot == 0 || ZombieModeManager.Instance is not null;
        if (controls.Player is { } player) SetTeam(player);
        else HurtByItself();
        SetWeaponSpawnPosition(slot);
        if (AutoAim is { } auto)
        {
            auto.CanAim = false;
            auto.ScanRadius = Configurator.ProjectileConfig?.ScanRaduis ?? auto.ScanRadius;
        }
        Gun.Used += OnUsed;
        if (controls.IsOffline || controls.Player.IsMe()) BecomeMine();
        else if (controls.Player.IsMyBot() || controls.Bot.IsOn) Gun.IsOwner = true;
        else ReplayOnly();
        if (controls.Bot.IsOn && Aim is not null) Aim.Control = AimControl.Script;
        ShowAmmo();
    }

    /// <summary>Everybody sees the shots of others, but only their own client decides whom they hit.</summary>
    void ReplayOnly()
    {
        Gun!.IsOwner = false;
        (Gun.DelayBeforeUse, Gun.TimeBetweenUses) = (0, 0);
        Gun.InfiniteAmmo = true;
        if (Aim is not null) Aim.Control = AimControl.External;
    }

    /// <summary>Without a room the bullets themselves do the damage.</summary>
    void HurtByItself()
    {
        Gun!.Damage = Configurator!.ProjectileConfig?.BulletConfig.Damage ?? 0;
        Gun.HitLayers = controls.BlueTeamConfig.LayerMask;
        Gun.BulletColor = controls.BlueTeamConfig.BulletColor;
        if (AutoAim is not null) AutoAim.Targets = controls.BlueTeamConfig.AutoAimLayerMask;
    }

    void BecomeMine()
    {
        Gun!.IsOwner = true;
        if (MyPumbleWarsManager.Instance is { } hud) hud.SetWeapon(Gun, AutoAim);
        controls.PlayerWeapon.Laser = Game.ProfileManager?.isAimVisionEnabled ?? true;
        HeroOutfit.SetCameraSize(Configurator!.ProjectileConfig);
        if (controls.Node.Get<AimHelp>() is null) controls.Node.Add<AimHelp>();
    }

    void SetTeam(Actor actor)
    {
        bool royale = Game.IsBRGameMode();
        bool isBlue = royale ? actor.IsInMySquad() : actor.PlayerIds()?.SquadId == Ids.SQUADB;
        var (own, other) = isBlue ? (controls.BlueTeamConfig, controls.RedTeamConfig) : (controls.RedTeamConfig, controls.BlueTeamConfig);
        // in a royale everybody outside my squad fights everybody
        bool hitsAll = royale && !isBlue;
        Gun!.HitLayers = hitsAll ? own.LayerMask | other.LayerMask : own.LayerMask;
        if (AutoAim is not null) AutoAim.Targets = hitsAll ? own.AutoAimLayerMask | other.AutoAimLayerMask : own.AutoAimLayerMask;
        Gun.BulletColor = (controls.IsShownBlue ? controls.BlueTeamConfig : controls.RedTeamConfig).BulletColor;
    }

    /// <summary>Bullets come out of the toy that the figure holds.</summary>
    public void SetWeaponSpawnPosition(int slot)
    {
        if (Gun?.SpawnHolder is not { } holder) return;
        var follow = holder.Get<Follow>() ?? holder.Add<Follow>();
        (follow.Of, follow.Point) = (controls.Avatar, slot != 0 ? kSuperMuzzle : kMuzzle);
    }

    /// <summary>The mouse always aims; a stick that is pushed wins, and its last word holds until the shot is out.</summary>
    public void PointWhereThePlayerLooks()
    {
        if (Aim is not { } aim || !controls.mainPlayer || controls.Bot.IsOn || controls.Character.Input is not { } input) return;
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

    /// <summary>A shot begins: the room lets everybody else see it.</summary>
    void OnUsed()
    {
        if (controls.shotFx.IsAlive()) controls.shotFx.Play(Gun!.SpawnHolder?.WorldPosition);
        controls.Avatar.Play(2, "shoot", false);
        SetWeaponUse();
        if (controls.IsInitialised && Gun is { IsOwner: true }) SendFireData();
    }

    public void SendFireData()
    {
        if (controls.Player is not { } actor || !(actor.IsMe() || actor.IsMyBot())) return;
        var at = controls.Node.WorldPosition;
        var aim = Aim?.CurrentAim ?? Vector2.UnitX;
        var slot = (actor.IsMe() ? MyLoadout : controls.PlayerController.loadout)?.GetEquippedItemSlot() ?? 0;
        actor.SendBulletFire(new WeaponAnimation
        {
            dirx = Thousandths.From(at.X),
            diry = Thousandths.From(at.Y),
            wsclx = (int)Gun!.Node.Scale.X,
            wscly = (int)Gun.Node.Scale.Y,
            aimx = Thousandths.From(aim.X),
            aimy = Thousandths.From(aim.Y),
            ifr = controls.Facing.FacesRight,
            playerId = actor.Id,
        }, actor.IsBot(), slot);
    }

    public void ShowAmmo()
    {
        if (controls.AmmoBar is not { } bar || Gun is null) return;
        bar.Shown = controls.mainPlayer && controls.Character.Condition != CharacterCondition.Dead;
        bar.Parts = Gun.BurstLength > 0 && Gun.AmmoPerShot > 0 ? Math.Min(12, Gun.MagazineSize / (Gun.BurstLength * Gun.AmmoPerShot)) : 0;
        bar.Value = Gun.MagazineSize > 0 ? (float)Gun.AmmoLoaded / Gun.MagazineSize : 0;
    }
}
