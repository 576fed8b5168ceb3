using System.Collections;
using PowerUpSlotSystem;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// Connects a character of the match with its player, and sets up its hero and health. Helper classes handle its looks, weapon, power-ups,
/// uploads and bot.
/// </summary>
public sealed class PWInputController : Component
{
    const int kDefaultUploadsPerSecond = 10;

    /// <summary>Share of the maximum health up to which a health power-up has its full effect, since it restores nearly half.</summary>
    const float kFullHealShare = 0.55f;

    [Field] public Health PlayerHealth = null!;
    [Field] public Node WeaponAttachment = null!;
    [Field] public Skeleton Avatar = null!;
    [Field] public PWPlayerConfigurator PlayerConfigurator = null!;
    [Field] public ConeOfVision coneOfVision2D = null!;
    [Field] public Node? Brain;
    [Field] public MMWeaponAimConfig BlueTeamConfig = new();
    [Field] public MMWeaponAimConfig RedTeamConfig = new();

    [Field] public Node mPlayerNameCanvas = null!;
    [Field] public Node PlayerNameBar = null!;
    [Field] public Label PlayerName = null!;
    /// <summary>The bars and icons above the head.</summary>
    [Field] public Node mGauges = null!;
    [Field] public Bar HealthBar = null!;
    [Field] public Bar? AmmoBar;
    [Field] public Node PowerUpBar = null!;
    [Field] public Bar PowerUpProgressBar = null!;
    [Field] public Image ActivePowerUpIcon = null!;
    [Field] public Node WeaponStatusBar = null!;
    [Field] public Label WeaponStatus = null!;
    [Field] public Label txtPoint = null!;
    /// <summary>Shows developers what the bot is doing.</summary>
    [Field] Node? _botStateContainer;
    [Field] Label? _botStateText;
    [Field] public PlayerLifeWidget? playerLifeWidget;
    [Field] public SquadNameWidget? squadNameWidget;
    [Field] public EmoteController EmoteController = null!;
    [Field] public ProgressBarSkin HealthBarSkin = new();
    [Field] public ProgressBarSkin PlayerIconSkin = new();
    [Field] public TeamColorSkin playerNameColor = new();

    /// <summary>Effects around the character. They are hidden together with the character, since they would give it away.</summary>
    [Field] public Node mEffects = null!;
    [Field] public Image CurrentPlayerIcon = null!;
    [Field] public Image OtherPlayerIcon = null!;
    [Field] public Image sprMeArrow = null!;
    /// <summary>Points in the direction in which the local player walks.</summary>
    [Field] public Node Arrow = null!;
    /// <summary>Marks the target of the auto aim.</summary>
    [Field] public Node AimMarker = null!;
    [Field] public Node EastSpawnPoint = null!;
    [Field] public Node WestSpawnPoint = null!;
    [Field] public Node m_Light = null!;
    [Field] public Node ShieldLook = null!;
    [Field] Node mWeaponSwitch = null!;
    [Field] Node mSecondaryWeaponSwitchIcon = null!;
    [Field] public Node mSecondaryWeaponCircleIcon = null!;

    [Field] public Feedbacks spawnFx = null!;
    [Field] public Feedbacks? shotFx;
    [Field] public Feedbacks PlayerObjCompilationFX = null!;
    [Field] public Feedbacks PickedFeedback = null!;
    [Field] public Feedbacks KilledFeedback = null!;
    [Field] public Feedbacks HidingSpotFeedback = null!;
    [Field] public Feedbacks HealPowerUpFeedback = null!;
    [Field] public Feedbacks SpeedPowerUpFeedback = null!;
    [Field] public Feedbacks ShieldPowerUpFeedback = null!;
    [Field] public Feedbacks AmmoPowerUpFeedback = null!;
    [Field] public Feedbacks MushroomPowerUpFeedback = null!;
    [Field] public Feedbacks LifePowerUpFeedback = null!;

    PWPlayerController playerController = null!;
    WeaponAutoAimRangeView autoAimRangeView = null!;
    PositionUploads mUploads = null!;
    PWPlayerPositionListener? positionListener;
    Routine? mSwitching;

    /// <summary>The player's actor. The room may replace it, so it is looked up again where that matters.</summary>
    public Actor? Player { get; set; }
    public string playerID { get; private set; } = "";
    public PWPlayerController PlayerController => playerController;
    public bool mainPlayer { get; set; }
    public bool isBlueTeam { get; set; }
    public bool isRedTeam { get; set; }
    /// <summary>True once the character is set up with the data of the room.</summary>
    public bool IsInitialised { get; private set; }
    public bool IsInitWeapon => Weapon.isInitWeapon;
    public bool isSkinApplied { get; set; }
    /// <summary>True in a scene without a room, where this client decides everything.</summary>
    public bool IsOffline { get; private set; }
    public bool m_canEmote => EmoteController.m_canEmote;
    /// <summary>Seconds from a knock-out to the respawn in a scene without a room. In a match, the room decides.</summary>
    public float RespawnTime { get; set; }
    public Character Character { get; private set; } = null!;
    public Walking Walking { get; private set; } = null!;
    public Facing Facing { get; private set; } = null!;
    public WeaponHandler PlayerWeapon { get; private set; } = null!;
    public CharacterHandleThrowableProjectileWeapon? Thrower { get; private set; }
    public WeaponAutoAimRangeView AutoAimRangeView => autoAimRangeView;
    public HeldWeapon Weapon { get; private set; } = null!;
    public WeaponAim? targetDirection => Weapon.Aim;
    public PowerUpEffects PowerUps { get; private set; } = null!;
    public Image TeamRing => mainPlayer ? CurrentPlayerIcon : OtherPlayerIcon;
    /// <summary>Power-up slots in a battle royale. Only the local player and bots have them.</summary>
    public PowerUpSlot? healthPowerUpSlot { get; internal set; }
    public PowerUpSlot? speedPowerUpSlot { get; internal set; }
    public PowerUpSlot? grenadePowerupSlot { get; internal set; }
    /// <summary>Number of bushes that the character touches.</summary>
    public int HidingSpots { get; set; }
    public bool IsHiding => HidingSpots > 0;
    /// <summary>True while a bush hides the name from the local player.</summary>
    public bool IsInGrass { get; internal set; }
    /// <summary>True while the local player can't see the character, usually because of a wall. Allies stay visible, but lose their bars.</summary>
    public bool IsInFog { get; internal set; }
    internal OwnedBot Bot { get; private set; } = null!;
    internal WeaponSwitchIcon SwitchIcon { get; private set; } = null!;
    /// <summary>Normal scale of the text above a knocked-out character that shows the points for the knockout.</summary>
    internal Vector2 v3Scl { get; set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public PWPlayerConfigurator GetPWPlayerConfigurator() => PlayerConfigurator;
    public WeaponConfigurator? GetWeaponConfigurator() => Weapon.Configurator;
    public PWPlayerPositionListener? GetPositionListener() => positionListener ??= Node.Get<PWPlayerPositionListener>();

    /// <summary>The direction in which the weapon aims; zero without a weapon.</summary>
    public Vector2 GetCurrentAim() => targetDirection?.CurrentAim ?? Vector2.Zero;

    public void ToggleAutoAim(bool canAutoAim)
    {
        if (Weapon.AutoAim is { } auto) auto.CanAim = canAutoAim;
    }

    /// <summary>Sets up the hero that the player has chosen, with its weapons. Does nothing while <see cref="isSkinApplied"/> is true.</summary>
    public void SetHeroStats()
    {
        Player = Room.GetActorPlayer(playerController.Player?.Id) ?? Player;
        if (isSkinApplied || Player?.PlayerIds()?.SquadId is not { Length: > 0 } squad || Player.GetPlayerStats() is null) return;
        // A battle royale has many squads. The local player's own counts as the blue team, and all others as the red one.
        bool isBlue = Game.IsBRGameMode() ? Player.IsInMySquad() : squad == Ids.SQUADB;
        Layering.ChangeLayersRecursively(PlayerHealth.Node, isBlue ? "BlueTeam" : "RedTeam");
        // The blue team starts on the left side of the map, and so faces right.
        Facing.StartsRight = isBlue;
        Facing.ResetAbility();
        PWDemoCharachterSwitcher.SetCharacter(Player, this, Player.GetCurrentWeapon()?.Slot ?? 0);
        this.ShowPlayerLife();
        this.ShowSquadName();
        isSkinApplied = true;
    }

    public void InitHealth()
    {
        if (Player.GetHealth() is not { } roomHealth) return;
        PlayerHealth.Maximum = Math.Max(1, PlayerConfigurator.PlayerConfig?.MaxHealth ?? roomHealth.health);
        PlayerHealth.Initial = PlayerHealth.Current = roomHealth.health;
        HealthBar.Shown = true;
    }

    /// <summary>Sets the health after a respawn, since the player may have changed to another hero.</summary>
    public void InitHealthAfterSwapChara()
    {
        if (Player.GetPlayerStats() is not null) InitHealth();
    }

    public void SetCanEmote(bool canEmote) => EmoteController.SetCanEmote(canEmote);

    public void EnableStormDirectionMarkers(bool permitted)
    {
        if (Character.FindAbility<CharacterStormDirectionMarker2D>() is { } marker) marker.Permitted = permitted;
    }

    /// <summary>Sets up the local player's character in a scene without a room.</summary>
    public void PlayOffline(TrainingPlayerInfo me)
    {
        IsOffline = true;
        mainPlayer = true;
        playerID = PlayerHealth.OwnerId = Character.PlayerId = me.PlayerId;
        Layering.ChangeLayersRecursively(PlayerHealth.Node, "BlueTeam");
        ShowTeamColors();
        PWDemoCharachterSwitcher.SetBotCharachter(me.playerHero, this);
    }

    /// <summary>Asks the room to change the weapon in hand.</summary>
    public void SwitchWeapon(int slot)
    {
        if (Player.GetWeapon(slot) is { } weapon) Game.SFS.SendSwitchWeaponAction(weapon.Id, slot, Player!.Id);
    }

    /// <summary>
    /// Changes the weapon in hand after the room has decided so. A shot that has begun is still fired from the old weapon, since the room has counted it.
    /// </summary>
    public void SetWeapon(int slot)
    {
        if (Player is null || PlayerConfigurator.PlayerConfig is null) return;
        Stop(mSwitching);
        mSwitching = Run(SwitchWhenFired(slot));
    }

    public void SetWeaponOffline(int slot)
    {
        PlayerWeapon.ShootStop();
        SwitchOfflineCharacterSkin(slot);
    }

    /// <summary>Hides the text that shows developers what the bot is doing. <see cref="SetBotStateText"/> shows it again.</summary>
    public void SetBotStateDebugInfo() => _botStateContainer?.Active = false;

    public void SetBotStateText(string text)
    {
        _botStateContainer?.Active = true;
        _botStateText?.Text = text;
    }

    public void SwitchCharacterSkin(int slot) => PWDemoCharachterSwitcher.SetPlayerConfiguratorForWeapon(Player!, this, slot);
    public void SwitchOfflineCharacterSkin(int slot) => PWDemoCharachterSwitcher.SetPlayerConfiguratorForWeaponOffline(this, slot);
    public void SendFireData() => Weapon.SendFireData();
    public void SetWeaponUse() => Weapon.SetWeaponUse();
    public bool IsWeaponUse() => Weapon.IsWeaponUse();
    public void InitAmmoPowerUp(int iAmmoInc) => Weapon.InitAmmoPowerUp(iAmmoInc);
    public bool IsHurt => PlayerHealth.Current < PlayerHealth.Maximum;

    /// <summary>True if the character is up, but has lost so much health that a health power-up would have its full effect.</summary>
    public bool NeedsHealing => Character.Condition == CharacterCondition.Normal && PlayerHealth.Current <= PlayerHealth.Maximum * kFullHealShare;
    public bool IsPrimaryAmmoFull() => Weapon.IsPrimaryAmmoFull();
    public List<Comp> FetchUpdatedPositionComps() => mUploads.Fetch();

    /// <summary>Lets a bot on this client control the character, or gives the control back.</summary>
    public void ToggleBot(bool isBot) => Bot.Toggle(isBot);

    /// <summary>Starts or stops the bot on this client. Bots run on the client of their squad's owner, who may change.</summary>
    public void InitialiseBot()
    {
        if (!Player.IsBot()) return;
        bool runsHere = Player.IsMyBot();
        if (runsHere == Bot.IsOn) return;
        if (!runsHere) BecomeRemote();
        ToggleBot(runsHere);
    }

    /// <summary>
    /// Uploads the character's position at a fixed rate while it is a bot of this client. <see cref="PWGameManager"/> does so for the local player.
    /// </summary>
    public IEnumerator UpdatePosition(int fps)
    {
        int uploadsPerSecond = fps > 0 ? fps : kDefaultUploadsPerSecond;
        float pause = 1f / uploadsPerSecond;
        // IsBotMatch is always false, since the server moves no bots in shooter matches. So this goes on for as long as the character exists.
        while (!Room.IsBotMatch())
        {
            yield return Wait.AppSeconds(pause);
            if (Player.IsMyBot()) mUploads.SendForBot();
        }
    }

    protected override void OnCreated()
    {
        playerController = Node.Get<PWPlayerController>()!;
        Character = Node.Get<Character>()!;
        Walking = Character.FindAbility<Walking>()!;
        Facing = Character.FindAbility<Facing>()!;
        PlayerWeapon = Character.FindAbility<WeaponHandler>()!;
        Thrower = Character.FindAbility<CharacterHandleThrowableProjectileWeapon>();
        autoAimRangeView = Node.GetBelow<WeaponAutoAimRangeView>(includeInactive: true)!;
        Weapon = new HeldWeapon(this);
        mUploads = new PositionUploads(this);
        Bot = new OwnedBot(this);
        PowerUps = new PowerUpEffects(this);
        SwitchIcon = new WeaponSwitchIcon(mWeaponSwitch, mSecondaryWeaponSwitchIcon);
        if (Brain is not null) Brain.Active = false;
    }

    protected override void OnEnabled()
    {
        PlayerWeapon.WeaponChanged += Weapon.OnWeaponChanged;
        PWMiniGameStateManager.OnMiniGameStateChanged += HandleGameState;
        GameControlsConfigManager.Instance?.OnConfigChanged += Weapon.SetBulletRange;
        GameActionManager.GunSwitchActions.OnSelectSecondaryWeapon += this.OnSelectSecondaryWeapon;
        GameActionManager.GunSwitchActions.OnSwitchWeapon += this.OnSwitchWeapon;
    }

    protected override void OnDisabled()
    {
        PlayerWeapon.WeaponChanged -= Weapon.OnWeaponChanged;
        PWMiniGameStateManager.OnMiniGameStateChanged -= HandleGameState;
        GameControlsConfigManager.Instance?.OnConfigChanged -= Weapon.SetBulletRange;
        GameActionManager.GunSwitchActions.OnSelectSecondaryWeapon -= this.OnSelectSecondaryWeapon;
        GameActionManager.GunSwitchActions.OnSwitchWeapon -= this.OnSwitchWeapon;
    }

    protected override void OnFirstFrame()
    {
        if (!IsOffline) Run(Init());
    }

    protected override void OnFrame()
    {
        Weapon.PointWhereThePlayerLooks();
        PowerUps.CountDown();
    }

    protected override void OnStep() => Bot.KeepDistance();

    IEnumerator Init()
    {
        yield return Wait.FrameEnd;
        yield return Wait.Until(() => Room.GetActorPlayer(playerController.Player?.Id) is not null);
        Player = Room.GetActorPlayer(playerController.Player?.Id)!;
        playerID = PlayerHealth.OwnerId = Character.PlayerId = Player.Id;
        this.SetPlayerName(Player.Avatar()?.DisplayName ?? "");
        this.SetupLightForMap();
        ShowTeamColors();
        SetHeroStats();
        InitHealth();
        if (mainPlayer) TakeControl();
        else this.DisableCameraShakeFeedback();
        // This client may have to take over any bot, so it must know what each one carries.
        if (Player.IsBot()) InitSlots(rejoined: false);
        if (!Player.IsPlayedHere()) BecomeRemote();
        EnableStormDirectionMarkers(mainPlayer && Game.IsBRGameMode());
        Run(UpdatePosition(Room.GeneralSettings()?.refreshRate ?? 0));
        IsInitialised = true;
        GetPositionListener()?.CatchUp();
        Bot.Preload();
        if (PWGameManager.Instance is { isReady: true }) InitialiseBot();
    }

    IEnumerator SwitchWhenFired(int slot)
    {
        while (Weapon.Gun is { State: WeaponState.Start or WeaponState.DelayBeforeUse or WeaponState.Use }) yield return null;
        PlayerWeapon.ShootStop();
        SwitchCharacterSkin(slot);
    }

    void ShowTeamColors()
    {
        this.SetPlayerNameColor();
        this.SetHealthProgressBarForTeamMatch(HealthBar);
        if (Game.IsBRGameMode()) this.SetOtherPlayerIconColorForBR();
        else this.SetOtherPlayerIconColorForTeamMatch();
    }

    void TakeControl()
    {
        bool rejoined = PWGameManager.Instance?.HasMainPlayerRejoinedViaCode ?? false;
        InitSlots(rejoined);
        Weapon.InitAmmoSlot(rejoined);
        PWGameManager.Instance?.EnableEmoteButton(true);
        SetCanEmote(true);
        this.ShowSpawnHolders();
    }

    void InitSlots(bool rejoined)
    {
        if (!Game.IsBRGameMode()) return;
        this.InitSpeedPowerUpSlot(rejoined);
        this.InitHealthPowerUpSlot(rejoined);
        this.InitGrenadePowerUpSlot(rejoined);
    }

    /// <summary>Turns off walking and solid colliders, since another client controls the character and uploads its position.</summary>
    void BecomeRemote()
    {
        Walking.Enabled = false;
        // A character that is moved by others must neither push anybody nor get stuck at a corner.
        foreach (var collider in Node.GetAllBelow<Collider>(includeInactive: true)) collider.Trigger = true;
    }

    void HandleGameState(string status)
    {
        if (status is Statuses.PW_IN_MINIGAME or Statuses.TDM_ROUND_START) InitialiseBot();
    }
}
