using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ.UI;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Runs a shooter scene without a room: creates the player's character, lets it respawn, and ends the scene.</summary>
/// <remarks>
/// What tutorials do with hero, HUD and trail is in <see cref="TutorialPlayerOperations"/>, and what they do with toys is in <see cref="TutorialToys"/>.
/// </remarks>
public sealed class PWTutorialGameManager : Component
{
    public const string kMyId = "Player1";
    public const int MAX_ZOMBIES_KILL = 10;
    const float kLoadTimeout = 20, kWelcomeTime = 2.5f, kArrowTime = 5;
    const int kPointsPerToy = 10, kDefaultDamage = 10;

    [Field] ArenaInput inputManager = null!;
    [Field] FollowCamera cameraController = null!;
    [Field] Template playerTemplate = null!;
    [Field] internal MapView mMap = null!;
    [Field] Node? mPlayerSpawnPos;
    [Field] Node? mTryHeroPlayerSpawnPos;
    [Field] Node cameraPanningStartPos = null!;
    [Field] internal Stick mMovementJoysitck = null!;
    [Field] internal Stick mAimJoysitck = null!;
    [Field] internal Node mAimJoystickHolder = null!;
    [Field] internal bool alwaysShowJoysticks;
    /// <summary>The button for the super weapon, shown only in Zombie Mode and in the first tutorial.</summary>
    [Field] internal Node mSuper = null!;
    [Field] internal PowerUpButton mPowerButton = null!;
    [Field] Node? mHud;
    [Field] Label? txtMyScore;
    [Field] Label? txtZombieCount;
    [Field] Image? imgAvatar;
    [Field] TryHeroSpeechBubbleScript? mReloadPopupBg;
    [Field] Node? mAboveReloadKey;
    [Field] Node? mWelcomTutorialPopup;
    [Field] Label? txtWelcomeTutorial;
    [Field] internal Button btnSkipButton = null!;
    [Field] internal Button btnNextButton = null!;
    [Field] internal Button btnExitButton = null!;
    [Field] internal Label? txtShootingStyle;
    [Field] public TargetTrail? srTargetSpotArrow;
    [Field] internal HintHand? mPowerHandAnimation;
    [Field] internal HintHand? mLeftHandAnimation;
    [Field] internal HintHand? mRightHandAnimation;
    /// <summary>Shows the keys for walking.</summary>
    [Field] public Node mFtueHand = null!;
    /// <summary>Shows the mouse for shooting.</summary>
    [Field] public Node mAimFtueHand = null!;
    [Field] internal SoundSource? scrZombieSound;
    [Field] internal Sound? clipZombieSound;
    [Field] public ProgressBarSkin HealthBarSkin = new();
    [Field] Template? mGrenadeCurve;
    [Field] public Node? mPlayerGoesOutOfBounds;
    [Field] public TryHeroPowerInfoScript? tryHeroPowerInfoScript;
    [Field] public NewOnboardingManagerScript? newFTUEManagerScript;
    /// <summary>The toys of the tutorials. <see cref="listHealth"/> has the same order.</summary>
    [Field] public List<Node> listZombie = [];

    int iScore, iZombiesCount;
    /// <summary>Number of times that the hint on reloading may still be shown.</summary>
    int iReloadBubblePopupShownCount = 3;
    bool mIsCompleted;

    public static PWTutorialGameManager? Instance { get; private set; }

    public PWPlayerController? mainPlayer { get; private set; }
    public IGunLoadout? Loadout { get; private set; }
    public int MaxZombieHealth { get; private set; } = 20;
    public bool IsRespawning { get; private set; }
    public bool isPowerupButtonTap { get; set; }
    public ArenaInput InputManager => inputManager;
    public List<Health> listHealth { get; private set; } = [];
    public List<Animator> zombieAnimators { get; private set; } = [];
    /// <summary>Analytics name of the step to report if the player skips the first or the short tutorial now.</summary>
    public string StepName => Scenes.Find<FTUEManagerScript>()?.sCurrFtueStep ?? newFTUEManagerScript?.sCurrFtueStep ?? "";

    internal List<Bar> zombieHealthBars { get; } = [];
    internal Walking? characterMovement { get; private set; }
    internal Body? topdownCOntroller { get; private set; }
    internal GrenadeCurveScript? GrenadeCurve { get; private set; }

    internal TutorialToys Toys { get; private set; } = null!;
    internal float _zombieDeathAnimationDuration { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    internal static bool IsArena => Game.IsTryHeroTutorial;

    /// <summary>True once all components of the scene are loaded, or if the scene has no <see cref="GameComponentLoader"/>.</summary>
    static bool IsSceneComplete => GameComponentLoader.Instance?.DidLoadComponents() ?? true;

    static string SceneTitle
    {
        get
        {
            if (IsArena) return TESTING_ARENA;
            return Game.IsRumbleOnboarding ? ScriptLocalization.Get("RUMBLE TUTORIAL") : TUTORIAL;
        }
    }

    /// <summary>Where the player appears. A scene may have only the spawn point of the arena, or only that of the tutorials.</summary>
    Vector2 SpawnPlace
    {
        get
        {
            var place = IsArena ? mTryHeroPlayerSpawnPos : mPlayerSpawnPos;
            place ??= mPlayerSpawnPos ?? mTryHeroPlayerSpawnPos;
            return place?.WorldPosition ?? Vector2.Zero;
        }
    }

    public void SetLoadout(IGunLoadout? loadout)
    {
        Loadout = loadout;
        if (mainPlayer is { InputController: { } controls }) loadout?.SetInputController(controls);
    }

    public string? GetInitialHeroBaseId() => HeroOfThisScene?.BaseId;

    /// <summary>Counts a toy that was knocked out in the arena. After enough of them, the trial of the hero ends.</summary>
    public void UpdateMyScore()
    {
        iScore += kPointsPerToy;
        iZombiesCount++;
        ShowScore();
        // More toys may be knocked out at the end, but the final popup must open only once.
        if (iZombiesCount < MAX_ZOMBIES_KILL || mIsCompleted || ZombieModeManager.Instance is not null) return;
        mIsCompleted = true;
        Run(TryHeroCompleted());
    }

    public void SkipButtonOnTap() => Ask(TutorialScreenType.SKIP);
    public void ExitButtonOnTap() => Ask(TutorialScreenType.TRY_HERO);

    /// <summary>Loads the map of the tutorial, and then closes the loading screen. Does nothing in the arena and the Team Rumble tutorial.</summary>
    public void LoadTutorialMap()
    {
        if (IsArena || Game.IsRumbleOnboarding) return;
        GameMapDownloader.LoadMap(GameMap.FTUE_MAP, isThere =>
        {
            GameAnalyticsEventTracker.Instance.LogFTUEFunnel(isThere ? "Tutorial_start" : "Tutorial_start_fail");
            UIManager.Instance.PopLoadingScreen();
        });
    }

    public void QuitToLobby() => QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: true);

    public void HideSettingsPopUp()
    {
        if (UIManager.Instance.GetScreen(ScreenId.SettingScreen) is not null) UIManager.Instance.CloseScreenById(ScreenId.SettingScreen.name);
    }

    /// <summary>Called when the player's weapon is being reloaded. In the arena, shows a hint the first few times.</summary>
    public void StartReloadTimer()
    {
        // Despite its name, this counts how often the hint may still be shown.
        bool isHintLeft = iReloadBubblePopupShownCount > 0;
        if (isHintLeft) ShowAutoReloadPopupBg();
    }

    public void ShowAutoReloadPopupBg()
    {
        if (!IsArena || mReloadPopupBg is null || mReloadPopupBg.IsShown) return;
        iReloadBubblePopupShownCount--;
        // The hint points at the reload key. With touch there is no such key, so the hint stays at its usual place.
        mReloadPopupBg.SetMsg(MANUALLY_RELOAD, PlayedBy.Touch ? null : mAboveReloadKey, fScl: 1);
    }

    public void HideAutoReloadPopupBg() => mReloadPopupBg?.Hide();

    public void ShowAutoHealPopupBg() =>
        PWConsoleMessageScript.Instance?.InitConsoleMessage(PASSIVELY_HEAL_IN_GRASS, showDelay: 0.25f, hideDelay: 3.5f);

    public void OnPlayerKilled()
    {
        if (IsRespawning || mainPlayer is not { InputController: { } controls }) return;
        IsRespawning = true;
        MyPumbleWarsManager.Instance?.EnableJoysitcks(false);
        inputManager.Detects = false;
        mPowerButton.ReSetPowerUpButtonInfo(isMyPlayerDeath: true);
        controls.FallOffline();
        // In Zombie Mode, the run ends when the player would respawn.
        bool isZombieMode = ZombieModeManager.Instance is not null;
        if (isZombieMode) ZombieModeManager.PreloadEndScreen();
        float delay = isZombieMode ? ZombieModeManager.kKnockoutTime : controls.RespawnTime;
        Schedule(OnPlayerRespawn, delay);
    }

    public void OnPlayerRespawn()
    {
        // Has an effect only if this is called before the scheduled time. Nothing does that at present.
        Unschedule(OnPlayerRespawn);
        if (!IsRespawning || mainPlayer is not { InputController: { } controls }) return;
        controls.ReturnOffline(SpawnPlace);
        mPowerButton.ReSetPowerUpButtonInfo(isMyPlayerDeath: false);
        IsRespawning = false;
        inputManager.Detects = true;
        MyPumbleWarsManager.Instance?.EnableJoysitcks(true);
        ZombieModeManager.Instance?.OnPlayerSpawn();
    }

    protected override void OnCreated()
    {
        Instance = this;
        Toys = new TutorialToys(this);
        foreach (var toy in listZombie.Select(node => node.Get<Toy>()!))
        {
            // The first tutorial places power-ups where the last toy was knocked out.
            toy.Health.Died += () => Toys.v3LastKillZombiePos = toy.Node.WorldPosition;
            listHealth.Add(toy.Health);
            zombieAnimators.Add(toy.Animator);
            zombieHealthBars.Add(toy.Health.Bar!);
        }
    }

    protected override void OnEnabled()
    {
        Game.MultiTouchEnable(true);
        UIManager.Instance.PopLoadingScreen();
        ShowSticks(false);
        GameActionManager.BullteDamage.OnDamage += this.OnDamage;
    }

    protected override void OnDisabled()
    {
        Toys.StopeTextTypingClip();
        Game.StopAllMapRelatedSounds();
        GameActionManager.BullteDamage.OnDamage -= this.OnDamage;
    }

    protected override void OnDestroyed()
    {
        (Loadout as IDisposable)?.Dispose();
        Game.IsHidden = false;
        // Zombie Mode may have changed how fast bushes heal.
        Game.iHealth = 1;
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame() => Run(OpenScene());

    protected override void OnStep()
    {
        if (IsArena && !IsRespawning && mainPlayer is { InputController.PlayerHealth.Current: < 1 })
        {
            TryHeroPowerupManagerScript.instance?.ResetDataAfterPlayerDeath();
            OnPlayerKilled();
        }
    }

    IEnumerator OpenScene()
    {
        if (UIManager.Instance.GetScreen(ScreenId.EventLoadingScreenId) is not null) UIManager.Instance.CloseScreenById(ScreenId.EventLoadingScreenId.name);
        UIManager.Instance.QueuePush(ScreenId.PumbleWarLoadingScreenID);
        var opening = Run(AttemptToInitialise());
        yield return opening;
        // If the scene couldn't be loaded, AttemptToInitialise has already sent the player to the home screen.
        if (!IsSceneComplete) yield break;
        Run(InitGame());
        ShowScore();
        if (mHud is not null) mHud.Active = IsArena && ZombieModeManager.Instance is null;
        mPowerButton.ShowPowerButton(false);
        mSuper.Active = ZombieModeManager.Instance is not null;
        if (IsArena && imgAvatar is not null && HeroOfThisScene?.GetAvatarImage() is { } face) imgAvatar.Sprite = Content.Get<Sprite>(face);
        Toys.SetHealth(MaxZombieHealth);
        btnExitButton.Tapped += ExitButtonOnTap;
    }

    public IEnumerator AttemptToInitialise()
    {
        double until = Clock.AppNow + kLoadTimeout;
        yield return Wait.Until(() => IsSceneComplete || Clock.AppNow > until);
        UIManager.Instance.PopLoadingScreen();
        if (!IsSceneComplete)
        {
            // If loading fails, the player must not be left with a dark screen.
            Log.Write("[Tutorial] The scene is not complete");
            this.LeaveForHome();
            // The OK button only appears if it has an action, even an empty one.
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(CONNECTION_FAILED, onClickOfPosBtn: () => { }, posBtnText: OK);
            yield break;
        }
        // Despite its name, this flag is set at the start of a match.
        if (Game.ProfileManager is { } profile) profile.IsAbandoned = true;
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel("Tutorial_start");
        foreach (var toy in listZombie) toy.Active = false;
        tryHeroPowerInfoScript?.Hide();
        mFtueHand.Active = mAimFtueHand.Active = false;
        this.HideAllHands();
        this.HideAllButtons();
        this.HideShootText();
        btnSkipButton.Text = SKIP_TUTORIAL.ToUpperInvariant();
        btnNextButton.Text = NEXT.ToUpperInvariant();
        btnExitButton.Text = EXIT.ToUpperInvariant();
        HideAutoReloadPopupBg();
        if (Game.IsRumbleOnboarding) Game.ShowRumbleFtueOnPlayTap = false;
        ShowWelcome();
        cameraController.StopFollowing();
        cameraController.Node.WorldPosition = cameraPanningStartPos.WorldPosition;
        if (listZombie.Count > 0 && listZombie[0].Get<Toy>() is { } first) _zombieDeathAnimationDuration = first.DeathTime;
    }

    /// <summary>Creates the player's character, moves the camera to it, and prepares the HUD.</summary>
    public IEnumerator InitGame()
    {
        yield return Wait.Seconds(2);
        if (HeroOfThisScene is not { } hero)
        {
            this.LeaveForHome();
            yield break;
        }
        MakePlayer(hero);
        Run(PanningTheCamera());
        UIManager.Instance.PopLoadingScreen();
        yield return Wait.Seconds(1);
        if (IsArena) ShowArenaTask();
        yield return Wait.Seconds(1);
        var controls = mainPlayer!.InputController;
        if (!IsArena)
        {
            SetToyHealthFor(hero);
            // Creates the loadout with the super weapon. There is none in the arena, and Zombie Mode creates its own.
            mainPlayer.SetPlayerComponents(hero);
        }
        yield return Wait.Seconds(1);
        if (Game.IsRumbleOnboarding)
        {
            this.PlayerLaser(false);
            this.PlayerAutoAim(false);
        }
        controls.SetCurrentPlayerIcon(true);
        controls.sprMeArrow.Node.Active = true;
        controls.AttemptToDisableSpawnHolders(kArrowTime);
        btnSkipButton.Node.Active = !IsArena && !Game.IsRumbleOnboarding;
        btnExitButton.Node.Active = IsArena;
        if (IsArena) ShowArenaControls();
        else SetLoadout(mainPlayer.Loadout);
        ZombieModeManager.Instance?.OnPlayerSpawn();
    }

    static void ShowArenaTask()
    {
        string goal = string.Format(CultureInfo.InvariantCulture, SCORE_POINTS_TO_WIN, MAX_ZOMBIES_KILL * kPointsPerToy);
        string task = ZombieModeManager.Instance is null ? goal : ZOMBIE_MODE;
        PWConsoleMessageScript.Instance?.InitConsoleMessage(task, showDelay: 1, hideDelay: 3.5f);
    }

    /// <summary>Makes two hits of the hero's primary weapon knock out a toy.</summary>
    void SetToyHealthFor(IPlayerHero hero)
    {
        int damage = (int)(hero.GetWeaponEquipment(Gun.PrimarySlot).WeaponStats?.GetStat(StatId.DAMAGE).Value ?? kDefaultDamage);
        MaxZombieHealth = 2 * damage;
        Toys.SetHealth(MaxZombieHealth);
    }

    /// <summary>Shows all controls that the player needs in the arena. Tutorials show most of them step by step instead.</summary>
    void ShowArenaControls()
    {
        this.ConeVision(Game.ProfileManager.isConeOfVisionEnabled);
        this.HealthBarSetAndShow(true);
        mPowerButton.ShowPowerButton(true);
        MyPumbleWarsManager.Instance?.EnableJoysitcks(true);
        this.ShowMovementJoystick(true);
        this.ShowShootAimJoystick(true);
        this.AmmoBar(true);
    }

    public IEnumerator PanningTheCamera()
    {
        yield return null;
        yield return Wait.Seconds(0.25f);
        yield return MoveCamToCharacterPos();
    }

    public IEnumerator MoveCamToCharacterPos()
    {
        var at = mainPlayer!.Node.WorldPosition;
        float delay = IsArena ? 1 : 0;
        float duration = IsArena ? 2.5f : 1;
        yield return cameraController.Node.FlyTo(at.X, at.Y, duration).After(delay).With(Ease.InSine);
        cameraController.StartFollowing();
    }

    public IEnumerator TryHeroCompleted()
    {
        ShowSticks(false);
        this.HideAllButtons();
        HideSettingsPopUp();
        if (UIManager.Instance.GetScreen(ScreenId.TutorialSkipPopupID) is not null) UIManager.Instance.CloseScreenById(ScreenId.TutorialSkipPopupID.name);
        yield return Wait.Seconds(0.75f);
        Ask(TutorialScreenType.TRY_HERO_COMPLETED);
    }

    /// <summary>The hero that the player is trying, or else their own or a default one; null if no heroes are loaded.</summary>
    internal static IPlayerHero? HeroOfThisScene =>
        Game.pWPlayerConfig ?? Game.HeroManager?.CurrentHeroInventory?.GetCurrentHero()
            ?? Game.HeroManager?.BuildPlayerHero(heroId: "", skinId: "", itemInventory: null);

    void MakePlayer(IPlayerHero hero)
    {
        var character = playerTemplate.Make().Get<Character>()!;
        character.Node.WorldPosition = SpawnPlace;
        // There is no room that could send positions.
        character.Node.Get<PWPlayerPositionListener>()!.Enabled = false;
        character.Input = inputManager;
        inputManager.PlayerId = kMyId;
        Cast.Characters.Add(character);
        Cast.Players = [character];
        Layering.ChangeLayersRecursively(character.Node, "Player");
        var player = character.Node.Get<PWPlayerController>()!;
        player.mainPlayer = true;
        mainPlayer = player;
        player.SetMinimapPlayer();
        var controls = player.InputController;
        if (MyPumbleWarsManager.Instance is { } hud) hud.SetPlayer(controls, controls.PlayerWeapon);
        controls.PlayOffline(new TrainingPlayerInfo(hero, kMyId));
        controls.SetPlayerName(VLSDKManager.CurrentPlayer?.displayName ?? "");
        controls.PlaySpawnEffect();
        character.Animator?.Play("Spawn");
        characterMovement = controls.Walking;
        topdownCOntroller = character.Node.Get<Body>();
        this.ShowHeroAlone();
        ShowSticks(false);
        GrenadeCurve = mGrenadeCurve?.Make(character.Node).Get<GrenadeCurveScript>();
        cameraController.Target = character;
        mMap.Me = character.Node;
        mAimJoysitck.MouseCenter = controls.WeaponAttachment;
    }

    void ShowSticks(bool shown)
    {
        this.ShowMovementJoystick(shown);
        this.ShowShootAimJoystick(shown);
    }

    void ShowScore()
    {
        if (txtMyScore is not null) txtMyScore.Text = $"{iScore}";
        if (txtZombieCount is not null) txtZombieCount.Text = $"{Math.Min(iZombiesCount, MAX_ZOMBIES_KILL)}/{MAX_ZOMBIES_KILL}";
    }

    void ShowWelcome()
    {
        if (mWelcomTutorialPopup is not { } welcome) return;
        if (txtWelcomeTutorial is not null) txtWelcomeTutorial.Text = SceneTitle;
        welcome.Active = true;
        welcome.Scale = new(0.4f, 0.4f);
        welcome.ScaleTo(1, 1, 0.3f).With(Ease.OutBack);
        welcome.Destroy(kWelcomeTime);
    }

    internal static void Ask(TutorialScreenType what)
    {
        if (UIManager.Instance.IsOpen(ScreenId.TutorialSkipPopupID)) return;
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayButtonClickClip();
        TutorialSkipPopup.Open(what);
    }
}
