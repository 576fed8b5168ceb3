using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// Everything that makes a figure of the match somebody's own: whose it is, how it is dressed and armed, what its client
/// tells the room. Weapons, uploads and bots have helpers of their own beside it.
/// </summary>
public sealed class PWInputController : Component
{
    [Field] public Health PlayerHealth = null!;
    [Field] public Node WeaponAttachment = null!;
    [Field] public Skeleton Avatar = null!;
    [Field] public PWPlayerConfigurator PlayerConfigurator = null!;
    [Field] public Bar HealthBar = null!;
    [Field] public Bar? AmmoBar;
    [Field] public Label PlayerName = null!;
    [Field] public Node? PlayerNameBar;
    [Field] public Image? sprMeArrow;
    [Field] public Image? TeamRing;
    [Field] public Label? txtPoint;
    [Field] public PlayerLifeWidget? playerLifeWidget;
    [Field] public SquadNameWidget? squadNameWidget;
    [Field] public Node? Brain;
    [Field] public Feedbacks? spawnFx;
    [Field] public Feedbacks? shotFx;
    [Field] public Feedbacks? healFx;
    [Field] public Node? ShieldLook;
    [Field] public Image? ActivePowerUpIcon;
    [Field] public PlayerEmoteController? Emote;
    [Field] public MMWeaponAimConfig BlueTeamConfig = new();
    [Field] public MMWeaponAimConfig RedTeamConfig = new();
    [Field] public TeamColorSkin HealthBarSkin = new();
    [Field] public TeamColorSkin playerNameColor = new();
    [Field] [Sprite] public string mMyRing = "foot_ring_me";
    [Field] [Sprite] public string mBlueRing = "foot_ring_blue";
    [Field] [Sprite] public string mRedRing = "foot_ring_red";

    Vector2 v3Scl;
    PositionUploads mUploads = null!;
    PWPlayerPositionListener? positionListener;

    /// <summary>His actor; the room may replace it, so it is looked up again before it matters.</summary>
    public Actor? Player { get; set; }
    public string playerID { get; private set; } = "";
    public PWPlayerController PlayerController { get; private set; } = null!;
    public bool mainPlayer { get; set; }
    public bool isBlueTeam { get; set; }
    public bool isRedTeam { get; set; }
    /// <summary>Until then nothing is told to the room.</summary>
    public bool IsInitialised { get; private set; }
    public bool isSkinApplied { get; set; }
    /// <summary>He plays in a scene without a room: nobody else decides what happens to him.</summary>
    public bool IsOffline { get; private set; }
    public bool m_canEmote { get; private set; } = true;

    public Character Character { get; private set; } = null!;
    public Walking Walking { get; private set; } = null!;
    public Facing Facing { get; private set; } = null!;
    public WeaponHandler PlayerWeapon { get; private set; } = null!;
    public HeldWeapon Weapon { get; private set; } = null!;
    public PowerUpEffects PowerUps { get; private set; } = null!;
    /// <summary>Only mine, and only in a royale.</summary>
    public RoyalePockets? Slots { get; private set; }
    public CharacterHandleThrowableProjectileWeapon? Thrower { get; private set; }
    public bool IsHiding { get; set; }
    /// <summary>A wall hides him from me.</summary>
    public bool IsInFog { get; set; }
    internal OwnedBot Bot { get; private set; } = null!;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public PWPlayerConfigurator GetPWPlayerConfigurator() => PlayerConfigurator;
    public WeaponConfigurator? GetWeaponConfigurator() => Weapon.Configurator;
    public PWPlayerPositionListener? GetPositionListener() => positionListener ??= Node.Get<PWPlayerPositionListener>();

    /// <summary>Where the weapon points; nowhere without one.</summary>
    public Vector2 GetCurrentAim() => Weapon.Aim?.CurrentAim ?? Vector2.Zero;

    public void ToggleAutoAim(bool canAutoAim)
    {
        if (Weapon.AutoAim is { } auto) auto.CanAim = canAutoAim;
    }

    /// <summary>Dresses and arms the hero that the room says he plays.</summary>
    public void SetHeroStats()
    {
        Player = Room.GetActorPlayer(PlayerController.Player?.Id) ?? Player;
        if (isSkinApplied || Player?.PlayerIds()?.SquadId is not { Length: > 0 } squad || Player.GetPlayerStats() is null) return;
        bool isBlue = Game.IsBRGameMode() ? Player.IsInMySquad() : squad == Ids.SQUADB;
        Layering.Set(PlayerHealth.Node, isBlue ? "BlueTeam" : "RedTeam");
        // the blue tent stands on the left
        Facing.StartsRight = isBlue;
        Facing.ResetAbility();
        HeroOutfit.Apply(Player, this, Player.GetCurrentWeapon()?.Slot ?? 0);
        if (!Game.IsBRGameMode()) playerLifeWidget?.SetLife(Player);
        if (squadNameWidget is not null) squadNameWidget.Node.Active = Game.IsSquadBRGameMode() && !isBlue;
        squadNameWidget?.SetSquadName(Player);
        isSkinApplied = true;
    }

    public void InitHealth()
    {
        if (Player.GetHealth() is not { } told) return;
        PlayerHealth.Maximum = Math.Max(1, PlayerConfigurator.PlayerConfig?.MaxHealth ?? told.health);
        PlayerHealth.Initial = PlayerHealth.Current = told.health;
        HealthBar.Shown = true;
    }

    public void InitHealthAfterSwapChara()
    {
        if (Player.GetPlayerStats() is null || PlayerConfigurator.PlayerConfig is not { } config) return;
        PlayerHealth.Initial = PlayerHealth.Maximum = config.MaxHealth;
        PlayerHealth.Current = Player.GetHealth()?.health ?? config.MaxHealth;
        HealthBar.Shown = true;
    }

    public void SetPlayerName(string name) => PlayerName.Text = Label.Escape(name);

    public void ShowPlayerName(bool shown)
    {
        if (PlayerNameBar is not null) PlayerNameBar.Active = shown;
    }

    /// <summary>Colours say who is me, who helps me and who does not.</summary>
    public void ShowTeamColors()
    {
        var me = Room.MyPlayer();
        bool mine = Player.IsMe();
        bool friend = me.IsSpectator() ? Player?.PlayerIds()?.SquadId == Ids.SQUADB : Player.IsInMySquad();
        PlayerName.Color = Pick(playerNameColor);
        HealthBar.Color = Pick(HealthBarSkin);
        if (TeamRing is not null) TeamRing.Sprite = Content.Get<Sprite>(mine ? mMyRing : friend ? mBlueRing : mRedRing);
        if (sprMeArrow is not null) sprMeArrow.Node.Active = mine && !me.IsSpectator();
        Color Pick(TeamColorSkin skin) => mine ? skin.PlayerColor : friend ? skin.TeammateColor : skin.EnemyColor;
    }

    /// <summary>My bullets are blue if my team is shown blue, whatever its squad is called.</summary>
    internal bool IsShownBlue => Player is not null && (Game.IsBRGameMode()
        ? Player.IsInMySquad()
        : Player.PlayerIds()?.SquadId == (Game.isSwitchTeamColor ? "sR" : Ids.SQUADB));

    /// <summary>What a knock-out was worth rises from the one who fell.</summary>
    public void StartPointCollectAnim(PlayerStats stats, bool isAssist)
    {
        if (txtPoint is null) return;
        string score = stats.killScore > 0 ? $"{stats.killScore}" : "";
        if (isAssist)
        {
            int place = Array.IndexOf(stats.assistPlayerId.Split(','), Room.MyPlayer()?.Id);
            score = stats.assistScore.Split(',').ElementAtOrDefault(Math.Max(0, place)) ?? "";
        }
        if (score is "" or "0") return;
        if (v3Scl == Vector2.Zero) v3Scl = txtPoint.Node.Scale;
        StopPointCollectAnim();
        txtPoint.Text = $"+{score}";
        txtPoint.Alpha = 1;
        txtPoint.Node.Scale = v3Scl * 0.6f;
        txtPoint.Node.ScaleTo(v3Scl.X * 1.25f, v3Scl.Y * 1.25f, 0.2f).With(Ease.OutBack);
        txtPoint.Node.MoveTo(null, 3.2f, 1.2f);
        txtPoint.FadeTo(0, 0.5f).After(1.2f);
    }

    public void StopPointCollectAnim()
    {
        if (txtPoint is null) return;
        Tween.StopAll(txtPoint.Node);
        (txtPoint.Text, txtPoint.Alpha) = ("", 0);
        txtPoint.Node.Position = new(0, 2.2f);
    }

    public void PlaySpawnEffect()
    {
        if (spawnFx.IsAlive()) spawnFx.Play(Node.WorldPosition);
    }

    public void AttemptToDisableSpawnHolders(float seconds) => Run(DisableSpawnHolders(seconds));

    public IEnumerator DisableSpawnHolders(float seconds)
    {
        yield return Wait.AppSeconds(seconds);
        if (sprMeArrow is not null) sprMeArrow.Node.Active = false;
    }

    /// <summary>Shows above the head which power-up works; an empty name: none.</summary>
    public void ShowPower(string icon)
    {
        if (ActivePowerUpIcon is null) return;
        ActivePowerUpIcon.Node.Active = icon.Length > 0;
        if (icon.Length > 0) ActivePowerUpIcon.Sprite = Content.Get<Sprite>(icon);
    }

    /// <summary>Who hides from me has no name.</summary>
    public void HideWhileHideInGrass(bool hidden)
    {
        ShowPlayerName(!hidden);
        HealthBar.Shown = !hidden;
    }

    public void SetCanEmote(bool canEmote) => m_canEmote = canEmote;

    public List<Comp> FetchUpdatedPositionComps() => mUploads.Fetch();

    /// <summary>Asks the room for another weapon.</summary>
    public void SwitchWeapon(int slot)
    {
        if (Player.GetWeapon(slot) is { } weapon) Game.SFS.SendSwitchWeaponAction(weapon.Id, slot, Player!.Id);
    }

    /// <summary>Me in a scene without a room, dressed and armed as a hero of mine.</summary>
    public void PlayOffline(string id, IPlayerHero hero)
    {
        (IsOffline, mainPlayer) = (true, true);
        playerID = PlayerHealth.OwnerId = Character.PlayerId = id;
        Layering.Set(PlayerHealth.Node, "BlueTeam");
        if (TeamRing is not null) TeamRing.Sprite = Content.Get<Sprite>(mMyRing);
        (PlayerName.Color, HealthBar.Color) = (playerNameColor.PlayerColor, HealthBarSkin.PlayerColor);
        DressOffline(hero, 0);
    }

    public void DressOffline(IPlayerHero hero, int slot) => HeroOutfit.Wear(hero, this, slot);

    /// <summary>The room has given him another weapon.</summary>
    public void SetWeapon(int slot)
    {
        if ((Player is null && !IsOffline) || PlayerConfigurator.PlayerConfig is null) return;
        PlayerWeapon.ShootStop();
        HeroOutfit.Hold(this, slot);
    }

    /// <summary>Lets this client decide what the figure does; false gives it back.</summary>
    public void ToggleBot(bool isBot) => Bot.Toggle(isBot);

    public void InitialiseBot()
    {
        if (Player.IsMyBot() && !Bot.IsOn) Bot.Toggle(true);
    }

    protected override void OnCreated()
    {
        PlayerController = Node.Get<PWPlayerController>()!;
        Character = Node.Get<Character>()!;
        Walking = Character.FindAbility<Walking>()!;
        Facing = Character.FindAbility<Facing>()!;
        PlayerWeapon = Character.FindAbility<WeaponHandler>()!;
        Weapon = new HeldWeapon(this);
        mUploads = new PositionUploads(this);
        Bot = new OwnedBot(this);
        PowerUps = new PowerUpEffects(this);
        Thrower = Character.FindAbility<CharacterHandleThrowableProjectileWeapon>();
        ShowPower("");
        StopPointCollectAnim();
        if (Brain is not null) Brain.Active = false;
    }

    protected override void OnEnabled()
    {
        PlayerWeapon.WeaponChanged += Weapon.OnWeaponChanged;
        PWMiniGameStateManager.OnMiniGameStateChanged += HandleGameState;
    }

    protected override void OnDisabled()
    {
        PlayerWeapon.WeaponChanged -= Weapon.OnWeaponChanged;
        PWMiniGameStateManager.OnMiniGameStateChanged -= HandleGameState;
        Slots?.SavePowerUpSlotsData();
    }

    protected override void OnFirstFrame()
    {
        if (!IsOffline) Run(Init());
    }

    protected override void OnFrame() => Weapon.PointWhereThePlayerLooks();

    IEnumerator Init()
    {
        yield return Wait.FrameEnd;
        yield return Wait.Until(() => Room.GetActorPlayer(PlayerController.Player?.Id) is not null);
        Player = Room.GetActorPlayer(PlayerController.Player?.Id)!;
        playerID = PlayerHealth.OwnerId = Character.PlayerId = Player.Id;
        SetPlayerName(Player.Avatar()?.DisplayName ?? "");
        ShowTeamColors();
        if (Player.IsMe()) TakeControl();
        else if (!Player.IsMyBot()) FollowFromAfar();
        SetHeroStats();
        InitHealth();
        Run(UploadBot());
        IsInitialised = true;
        if (PWGameManager.Instance is { isReady: true }) InitialiseBot();
    }

    void TakeControl()
    {
        PWGameManager.Instance?.EnableEmoteButton(true);
        if (Game.IsBRGameMode()) Slots = new RoyalePockets(this, PWGameManager.Instance?.HasMainPlayerRejoinedViaCode ?? false);
        SetCanEmote(true);
        HealthBar.Node.Scale *= 1.1f;
    }

    /// <summary>Others move him: his own abilities only show it.</summary>
    void FollowFromAfar()
    {
        Character.Kind = CharacterKind.Network;
        Walking.Enabled = false;
        // who is told where to stand must not push anybody, nor hang on a corner
        foreach (var collider in Node.GetAllBelow<Collider>()) collider.Trigger = true;
        if (AmmoBar is not null) AmmoBar.Shown = false;
        DisableCameraShakeFeedback();
    }

    public void DisableCameraShakeFeedback()
    {
        foreach (var list in new[] { PlayerHealth.DamageFeedbacks, PlayerHealth.DeathFeedbacks })
            foreach (var feedback in list?.List ?? [])
                if (feedback.Label == "Camera Shake") feedback.Active = false;
    }

    void HandleGameState(string status)
    {
        if (status is Statuses.PW_IN_MINIGAME or Statuses.TDM_ROUND_START) InitialiseBot();
    }

    IEnumerator UploadBot()
    {
        int rate = Room.GeneralSettings()?.refreshRate ?? 0;
        while (true)
        {
            yield return Wait.AppSeconds(1f / (rate > 0 ? rate : 10));
            if (Player.IsMyBot()) mUploads.SendForBot();
        }
    }
}
