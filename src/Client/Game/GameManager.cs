using System.Globalization;
using Protocol;
using Protocol.Rooms;
using QZ.Core;
using QZ.Core.Maps;
using Tarsel.Analytics;
using Tarsel.Chat;
using Tarsel.Core;
using Tarsel.PushNotifications;

namespace Client;

/// <summary>
/// The central object of the game. Starts the services, owns the connection to the room server and the data of the current room, and publishes the room's
/// events. It exists as long as the process.
/// </summary>
public sealed class GameManager : Component, IPollAllowFetchHandler
{
    const string kObjectName = "CoreNewGameManagerSingle";

    /// <summary>Seconds in the background after which the configuration is synced again.</summary>
    const int numSecondsToRefreshConfig = 300;

    static GameManager? mInstance;

    readonly PlayerOwned<DailySpinner> mDailySpinner = new(() => new());
    readonly PlayerOwned<IHeroService?> mHeroes = new();
    readonly PlayerOwned<ISkinService?> mSkins = new();
    readonly PlayerOwned<IHeroProgression?> mProgression = new();
    readonly PlayerOwned<CrateManager?> mCrates = new();
    readonly PlayerOwned<IPetManager?> mPets = new();
    readonly PlayerOwned<IEmoteManager?> mEmotes = new();
    readonly PlayerOwned<IOfferManager?> mOffers = new();
    readonly PlayerOwned<IMapManager?> mOwnRoom = new();
    readonly PlayerOwned<BattlePassManager> mPass = new(() => new(QZPopUpManager.PurchaseUIController));
    readonly PlayerOwned<TrophyLeagueManager> mLeague = new(() => new());
    readonly PlayerOwned<IGameMatchHandler> mMatchHandler = new(() => new GameMatchHandler());
    readonly PlayerOwned<GameEndResponse?> mLastResult = new();
    readonly PlayerOwned<bool> mShowsTrophies = new();
    readonly PlayerOwned<Dictionary<string, long>> mLastMessageTimes = new(() => []);
    ServerEventReader mReader = null!;
    long backgroundTimeStamp;
    BaseGameAnalyticsHandler? gameAnalyticsHandler, classicAnalyticsHandler;

    /// <summary>By how much the pet raises the player's speed, as devil and otherwise: 0.1 is a tenth.</summary>
    internal float devilSpeedPower, pumbleSpeedPower;

    public Action<ProfileStats>? OnProfileStatsUpdated;

    /// <summary>Raised for events of the room and of the connection, but not for changes of actors. The first argument is the event's name.</summary>
    public event Action<string, CoreEvent?>? RaiseEvent;

    /// <summary>Called with the backend's response when the player has finished or left a match: the rewards, or an error.</summary>
    public Action<GameEndResponse>? OnGameEndResponse;

    /// <summary>Returns what analytics report about the result of a match.</summary>
    public Func<GameEndResponse, Dictionary<string, object?>>? GetGameEndResponse;

    public SFSManager SFS { get; private set; } = null!;
    public GameData GameData { get; } = new();
    public GameObjectData GameObjectData { get; } = new();
    public ProfileManager ProfileManager { get; } = new();
    public AcsEventSystem AcsEventsSystem { get; } = new();
    public GameplayEventSystem GameplayEventSystem { get; } = new();
    public GameplayEventPublisher GameplayEventPublisher { get; private set; } = null!;
    public EventLogger EventLogger { get; private set; } = null!;
    public IGameMatchHandler gameMatchHandler => mMatchHandler.Value;
    public ServerMatchEventHandler acsMatchEventHandler { get; private set; } = null!;
    public ServerMatchEventHandler gameDataMatchEventHandler { get; private set; } = null!;

    /// <summary>Manages the player's heroes. Null until the player has signed in.</summary>
    public IHeroService? HeroManager { get => mHeroes.Value; set => mHeroes.Value = value; }
    public ISkinService? SkinManager { get => mSkins.Value; set => mSkins.Value = value; }
    public IHeroProgression? ProgressionManager { get => mProgression.Value; set => mProgression.Value = value; }
    public CrateManager? CrateManager { get => mCrates.Value; set => mCrates.Value = value; }
    public IPetManager? PlayerPetManager { get => mPets.Value; set => mPets.Value = value; }
    public IEmoteManager? PlayerEmoteManager { get => mEmotes.Value; set => mEmotes.Value = value; }
    public IOfferManager? GameOfferManager { get => mOffers.Value; set => mOffers.Value = value; }
    public GameConfigData? configData { get; internal set; }
    public IPlayerHero? CurrentHero => HeroManager?.CurrentHeroInventory?.GetCurrentHero();
    public GameSessionData SessionData => new(configData, GameData);
    public IAnimate GameAnimatorController { get; } = new SpineAnimationController();
    public IDeeplinkHandler deeplinkHandler { get; } = new QZDeeplinkHandler();
    public ICampaignDataHandler? campaignDataHandler { get; private set; }
    public IReferralManager? referralManager { get; private set; }
    public GameEndResponse? LastGameEndResponse { get => mLastResult.Value; private set => mLastResult.Value = value; }
    public SubState gameState { get; set; }

    /// <summary>True while the player is in a room, also in its lobby.</summary>
    public bool InGame { get; internal set; }

    public PlayerCanvasMode PlayerCanvasMode
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!MatchTraits.Current.ScreensMuteMap) return;
            this.SetPlayerMovementSounds();
            this.SetPlayerMovementRestrictions();
        }
    }

    /// <summary>Times of the last message in each friend's channel, as known when the home screen opened. Later messages count as unread.</summary>
    public Dictionary<string, long> PreviousFriendChatsTimeStamp { get => mLastMessageTimes.Value; internal set => mLastMessageTimes.Value = value; }

    /// <summary>Id of the event from whose screen the player opens a lobby. The lobby takes it over and clears it.</summary>
    public string SquadEventId { get; set; } = "";

    public IBattlePassManager BattlePassManager => mPass.Value;
    public ITrophyLeagueManager TrophyLeagueManager => mLeague.Value;

    /// <summary>True while a season pass is running, and with it the leaderboards of the season.</summary>
    public bool EventLeaderboard => BattlePassManager.Current is { HasEnded: false };

    /// <summary>The player's own decorated room; null until their record has been loaded.</summary>
    public IMapManager? MapManager { get => mOwnRoom.Value; internal set => mOwnRoom.Value = value; }

    /// <summary>Short name of the prop that is being previewed; empty if there is none.</summary>
    public string currentPreviewLobbyItem { get; set; } = "";

    /// <summary>True while a prop is being previewed in the room.</summary>
    public bool isLobbyPreviewActive { get; set; }

    /// <summary>The only furniture that the host can use during the lobby's tutorial; otherwise empty.</summary>
    public string currentSelectableLobbyItem { get; set; } = "";

    /// <summary>False while the lobby's tutorial or a preview keeps the player's figure from walking.</summary>
    public bool intialLobbyOnBoardingDone { get; set; } = true;

    /// <summary>The room's settings when its lobby opened.</summary>
    public GeneralSettings? DefaultGameSettingValues { get; set; }

    /// <summary>A copy of the room's settings. The host edits it before sending it.</summary>
    public GeneralSettings? PlayerSetGameSettingValues
    {
        get => field ??= GameData.State.GeneralSettings()?.Clone();
        set;
    }

    public bool IsInitialized { get; private set; }

    /// <summary>True while the player waits for the response to a request to rejoin a saved room.</summary>
    public bool isRejoiningRoom { get; set; }

    /// <summary>True while an offline shooter scene is running: a tutorial, the arena for trying heroes, or the zombie mode.</summary>
    public bool IsPWTutorial { get; set; }

    /// <summary>True if the offline scene is the arena, where players try heroes or play Zombie Mode.</summary>
    public bool IsTryHeroTutorial { get; set; }

    /// <summary>True if the offline scene is the tutorial of the rumble mode.</summary>
    public bool IsRumbleOnboarding { get; set; }

    /// <summary>True if the home screen still has to show how trophies fly to their counter. Only a test button for developers sets it, not a match.</summary>
    public bool ShowTokenAnimation { get => mShowsTrophies.Value; set => mShowsTrophies.Value = value; }

    /// <summary>True if the offline scene is Zombie Mode.</summary>
    public bool IsZombieMode { get; set; }

    /// <summary>The hero for an offline scene; null for the player's own.</summary>
    public IPlayerHero? pWPlayerConfig { get; set; }

    public static GameManager GetInstance()
    {
        if (mInstance.IsAlive()) return mInstance;
        // Numbers and dates must be written the same on every computer, whatever its language.
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        return new Node(kObjectName) { Lasts = true }.Add<GameManager>();
    }

    protected override void OnCreated()
    {
        mInstance = this;
        Protocol.Rooms.GameData.Current = GameData;
        SFSPlayerGame.LevelForXP = points => LevelManager.Instance.GetLevelForXP(points);
        mReader = new ServerEventReader(this);
        SFS = Node.Add<SFSManager>();
        PollRequestManager.Init(this);
        GameplayEventPublisher = new GameplayEventPublisher(GameplayEventSystem, AcsEventsSystem);
        EventLogger = new EventLogger(AcsEventsSystem, GameplayEventSystem);
        if (DebugLogger.IsOn) EventLogger.AddListeners();
        acsMatchEventHandler = new ACSMatchEventHandler(AcsEventsSystem, () => gameMatchHandler, this, OnMatchEndResponse);
        gameDataMatchEventHandler = new GameDataMatchEventHandler(() => gameMatchHandler, this, OnMatchEndResponse);
        gameAnalyticsHandler = new ACSDataAnalyticsHandler(AcsEventsSystem, this);
        classicAnalyticsHandler = new GameDataAnalyticsHandler(this);
        GameplayEventPublisher.AddListeners();
        GameActionManager.SDKActions.OnPlayerGameFetched += OnPlayerGameFetched;
        GameActionManager.SDKActions.OnPlayerChanged += this.SetupNewPlayer;
        GameActionManager.SDKActions.OnFriendAcceptedReferral += OnFriendAcceptedReferral;
        RentalEventCallbacks.OnRentalExpired += this.OnRentalExpired;
        QZ_GameEventHandler.Instance().OnGameStateChanged += OnGameStateChanged;
        VLSDKManager.Instance.OnCohortInfoUpdated += OnCohortUpdated;
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDestroyed()
    {
        RemoveListeners();
        PushnotificationManager.CancelAllNotifications();
        DestroyInstance();
        gameAnalyticsHandler?.Dispose();
        classicAnalyticsHandler?.Dispose();
    }

    public void DestroyInstance()
    {
        IsInitialized = false;
        if (mInstance == this) mInstance = null;
    }

    /// <summary>Starts the services on the first call, then signs the player in. Called again to retry after a failure.</summary>
    public void Init(Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete, Action<float>? onInitProgress)
    {
        if (!IsInitialized)
        {
            ProfileManager.ChooseFirstFps();
            Clock.Rate = ProfileManager.StoredGameFps;
            SingularManager.Init();
            GameAnalyticsEventTracker.Instance.StartTracking(zor.EventParameterMapping.GetParameterValue);
            VLPermissionUtility.Keeper ??= new QZ.VoiceChat.MicrophonePermission();
            QZ.VoiceChat.VoiceChatManager.Init(this);
            QZSocialAccountManager.Instance.Init(Node);
            Node.Add<DeeplinkManager>().Init(deeplinkHandler, QZ_UI_Screen_Strings.kMainMenuSceneName, IsReadyToProcessDeeplink,
                CheckAndProcessDeeplink);
            VLFirebaseManager.Instance.Init(VLSDKManager.Instance.SDK.GetGRPCChannel());
            ShareLinkManager.Init(new FirebaseShareLinkGenerator(new LinkClient(VLSDKManager.Instance.SDK.GetGRPCChannel())));
            PushnotificationManager.Init();
            referralManager = new ReferralManager();
            campaignDataHandler = new CampaignDataHandler();
            IsInitialized = true;
            // If this object was created after the main menu was loaded, it has missed that event.
            if (Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName) OnSceneLoaded(Scenes.Active);
        }
        this.SignIn(onInitComplete, onInitProgress);
        this.SyncGameConfigs();
    }

    /// <summary>Whether the backend may be polled, which pauses during a match.</summary>
    public bool CanFetchData() => gameState is SubState.None or SubState.Lobby or SubState.GameStats;

    public Profile GetMyProfile() => GameData.MyProfile;

    public SubState GetGameState() => gameState;
    public void ResetGameData() => GameData.reset();

    public ISpinner? GetSpinner(bool force) => mDailySpinner.Value.GetSpinner(force);
    public SpinnerManager GetSpinnerManager() => mDailySpinner.Value.spinnerManager;
    public void SetISpinnerCallback(Action<bool>? callback) => mDailySpinner.Value.action = callback;

    public void HandleServerEvents(string cmd, KeyValues data) => mReader.HandleServerEvents(cmd, data);
    public void SaveProfileAndRaiseEvent(Profile profile) => mReader.SaveProfileAndRaiseEvent(profile);

    /// <summary>Publishes an event under the name of its type.</summary>
    public void PublishEvent(CoreEvent gameEvent) => PublishEvent(gameEvent.GetType().Name, gameEvent);

    /// <summary>Updates the state of the game for an event, then passes the event on to all listeners.</summary>
    public void PublishEvent(string name, CoreEvent? gameEvent)
    {
        switch (gameEvent)
        {
            case GameEnteredEvent:
                InGame = true;
                break;
            case DisconnectedEvent lost:
                InGame = false;
                // A room that has refused the player isn't offered again.
                if (isRejoiningRoom && lost.ErrorCode != ErrorCode.NONE) this.ClearSFSRoomCode();
                isRejoiningRoom = false;
                // Friends who were invited to the room would no longer meet the player there.
                if (GameData.GetRoomCode() is { Length: > 0 } roomCode) VLRequestManager.Instance.CancelSentRequests(roomCode);
                GameData.CurrentPlayedGameId = "";
                break;
            case PlayerAvatarUpdatedEvent changed:
                if (GameData.GetPlayerById(changed.Id)?.Hero is { } hero)
                    this.GetPlayerController(changed.Id)?.SetPlayerCustomization(hero.heroAvatarId, hero.heroSkinId);
                break;
            case PlayerConnectedUpdatedEvent changed:
                this.GetPlayerController(changed.Id)?.RedrawConnectionStatus();
                break;
        }
        RaiseEvent?.Invoke(name, gameEvent);
    }

    public void OnMatchEndResponse(GameEndResponse gameEndResponse)
    {
        // An eliminated player is paid while the match goes on, and can still rejoin it.
        if (gameEndResponse.IsSuccess && !MatchLine.IsPlaying) this.ForgetMatch();
        LastGameEndResponse = gameEndResponse;
        if (gameEndResponse.unlockedIds is { } unlocked) GameManager.SaveNewlyUnlockedItems(unlocked);
        OnGameEndResponse?.Invoke(gameEndResponse);
    }

    public void SetupMissions() => MissionManager.Instance.Init(VLSDKManager.Instance.MissionService);

    public void RestGameEndResponse() => LastGameEndResponse = null;

    public GameEndDisplayStats GetGameEndDisplayStats() =>
        (this.IsACS() ? acsMatchEventHandler : gameDataMatchEventHandler).GetGameEndDisplayStats();

    public void SetBackKeyHandlerCheck() => QZ_AndroidBackKeyManager.SetNavigateBackFunc(CanNavigateBack);
    public bool CanNavigateBack() => !GameMapDownloader.IsDownloading;

    /// <summary>Whether a deep link can be opened now. It has to wait, for example, while a screen is loading or the player is asked a question.</summary>
    public bool IsReadyToProcessDeeplink()
    {
        if (string.IsNullOrEmpty(GetMyProfile().Avatar?.DisplayName)) return false;
        if (QZScreenManager.GetCurrentActiveScreen() == ScreenType.eLoadingScreen) return false;
        if (UIManager.Instance is not { } ui || ui.IsBusy || ui.IsLoading) return false;
        bool hasQuestion = ui.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is { UniqueIdOfScreen: not null };
        bool isMenuOpening = Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName && ui.GetTopScreen() == null;
        return !hasQuestion && !isMenuOpening;
    }

    /// <summary>Always true, so that no deep link is dropped. A player in a match is asked before it is opened.</summary>
    public bool CheckAndProcessDeeplink() => true;

    public bool HasCampaignDataToProcess() => campaignDataHandler?.HasCampaignData() ?? false;
    public void ProcessCampaignData(Action? callback) => campaignDataHandler?.ProcessCampaignData(callback);

    protected override void OnStep() => GameData.State?.CountDownTimers((int)(Clock.Step * 1000f));

    protected override void OnPaused(bool paused)
    {
        campaignDataHandler?.OnApplicationPause(paused);
        TriggerAppInForeground(!paused);
    }

    /// <summary>Called when the game is minimised or comes back. While it is minimised, the chat is disconnected.</summary>
    public void TriggerAppInForeground(bool isInForeground)
    {
        if (!isInForeground)
        {
            backgroundTimeStamp = Util.CurrentUTCTimestamp;
            this.SetupLocalNotifications();
            ChatManager.Instance?.Disconnect();
            return;
        }
        PushnotificationManager.CancelAllNotifications();
        ChatManager.Instance?.Connect();
        if (backgroundTimeStamp > 0 && Util.CurrentUTCTimestamp - backgroundTimeStamp > numSecondsToRefreshConfig)
        {
            VLSDKManager.Instance.SyncPlatformConfigs();
            this.SyncGameConfigs();
        }
        backgroundTimeStamp = 0;
    }

    protected override void OnQuit()
    {
        if (!SFS.IsConnected()) return;
        // If the player was still rejoining the match, its data stays saved for the next start.
        bool wasInRoom = SFS.IsConnectedToGameRoom();
        QZGameAnalyticsDataHandler.SendMatchLeaveAnalyticsEvents(QZPlayerMatchLeaveReason.eQuit);
        SFS.LeaveGame(LeaveGameReason.DISCONNECTION, ErrorCode.NONE);
        if (wasInRoom) this.ForgetMatch();
    }

    /// <summary>Reports that the player sees a lobby, or the start, end or results of a match. A guided tour may begin there.</summary>
    public void RaiseScreenShown(SubState state)
    {
        string? screen = state switch
        {
            SubState.Lobby => "lobby",
            SubState.GameEnd => "gameend",
            SubState.GameStart => "gamestart",
            SubState.GameStats => "gamestats",
            _ => null,
        };
        if (screen != null) GameActionManager.UIActions.OnReadyToShowTutorial?.Invoke(screen);
    }

    void RemoveListeners()
    {
        GameplayEventPublisher.RemoveListeners();
        EventLogger.RemoveListeners();
        GameActionManager.SDKActions.OnPlayerGameFetched -= OnPlayerGameFetched;
        GameActionManager.SDKActions.OnPlayerChanged -= this.SetupNewPlayer;
        GameActionManager.SDKActions.OnFriendAcceptedReferral -= OnFriendAcceptedReferral;
        RentalEventCallbacks.OnRentalExpired -= this.OnRentalExpired;
        QZ_GameEventHandler.Instance().OnGameStateChanged -= OnGameStateChanged;
        VLSDKManager.Instance.OnCohortInfoUpdated -= OnCohortUpdated;
        Scenes.Loaded -= OnSceneLoaded;
    }

    void OnGameStateChanged(SubState state)
    {
        gameState = state;
        RaiseScreenShown(state);
    }

    internal void OnPlayerGameFetched(VLPlayerGame record)
    {
        this.SetProfileInfo(record);
        this.CopyStatsToProfile();
        QZGameAnalyticsDataHandler.RestoreAnalyticsData(record);
        MapManager ??= new CustomMapManager(LobbyPropManager.Instance.GetLobbyPropConfigData(), record, CustomMapManager.kLobbyKey, isEditorMode: false);
        RentalManager.Instance.SetUpPlayerDetails(record);
        OnProfileStatsUpdated?.Invoke(GameData.ProfileStats);
    }

    void OnCohortUpdated(List<string> cohorts) => this.SyncGameConfigs();

    /// <summary>Fetches the player's data again, since it may contain a reward for having invited the friend.</summary>
    void OnFriendAcceptedReferral(VLDeeplinkData link) => this.GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, callback: null);

    void OnSceneLoaded(string scene)
    {
        // The first access creates the QZUIManager. If it were created earlier, it would close the boot screen when the main menu is loaded.
        if (scene == QZ_UI_Screen_Strings.kMainMenuSceneName) QZUIManager.Instance.SetDeeplinkHandler(deeplinkHandler);
        this.ShowPresenceIn(scene);
    }
}
