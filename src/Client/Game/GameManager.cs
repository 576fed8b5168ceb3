using System.Globalization;
using Protocol;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// The object around which the game runs: it starts everything, owns the realtime connection and the model of the
/// current room, and tells everybody what happens there. It lives as long as the process.
/// </summary>
public sealed class GameManager : Component, IPollAllowFetchHandler
{
    const string kObjectName = "CoreNewGameManagerSingle";
    const string kPlayerAge = "Player_Age";
    const string kNoAge = "None";

    /// <summary>After so many seconds in the background the configuration may be another one.</summary>
    const int numSecondsToRefreshConfig = 300;

    static GameManager? mInstance;

    ServerEventReader mReader = null!;
    long backgroundTimeStamp;
    QZ.Core.ACSDataAnalyticsHandler? analyticsHandler;

    public Action<ProfileStats>? OnProfileStatsUpdated;

    /// <summary>Every event of a classic room and of the connection, with its name as the sender.</summary>
    public event Action<string, CoreEvent?>? RaiseEvent;

    /// <summary>Result screens add and remove themselves.</summary>
    public Action<GameEndResponse>? OnGameEndResponse;

    public SFSManager SFS { get; private set; } = null!;
    public GameData GameData { get; } = new();
    public GameObjectData GameObjectData { get; } = new();
    public ProfileManager ProfileManager { get; private set; } = null!;
    public AcsEventSystem AcsEventsSystem { get; } = new();
    public GameplayEventSystem GameplayEventSystem { get; } = new();
    public GameplayEventPublisher GameplayEventPublisher { get; private set; } = null!;
    public IGameMatchHandler gameMatchHandler { get; private set; } = null!;
    public ServerMatchEventHandler acsMatchEventHandler { get; private set; } = null!;
    public ServerMatchEventHandler gameDataMatchEventHandler { get; private set; } = null!;

    /// <summary>There after the player has signed in.</summary>
    public IHeroService? HeroManager { get; set; }
    public ISkinService? SkinManager { get; set; }
    public IHeroProgression? ProgressionManager { get; set; }
    public CrateManager? CrateManager { get; private set; }
    public GameConfigData? configData { get; private set; }
    public GameEndResponse? LastGameEndResponse { get; private set; }
    public SubState gameState { get; set; }
    public PlayerCanvasMode PlayerCanvasMode { get; set; }
    public bool InGame { get; private set; }

    /// <summary>The event whose screen sent the player into a lobby; the lobby takes it.</summary>
    public string SquadEventId { get; set; } = "";

    /// <summary>How the room was set up, and how its host wants it.</summary>
    public GeneralSettings? DefaultGameSettingValues { get; set; }
    public GeneralSettings? PlayerSetGameSettingValues
    {
        get => field ??= GameData.State.GeneralSettings();
        set;
    }
    public bool IsInitialized { get; private set; }

    /// <summary>A saved room was asked for and not entered yet.</summary>
    public bool isRejoiningRoom { get; set; }

    /// <summary>An offline shooter scene runs: the tutorial or the try-a-hero arena.</summary>
    public bool IsPWTutorial { get; set; }
    public bool IsTryHeroTutorial { get; set; }
    public bool IsRumbleOnboarding { get; set; }
    /// <summary>The arena is played for a score, with one life.</summary>
    public bool IsZombieMode { get; set; }
    /// <summary>Whom an offline scene lets me play; none: my own hero.</summary>
    public IPlayerHero? pWPlayerConfig { get; set; }
    /// <summary>There I stand in a bush, which heals so much a second.</summary>
    public bool IsHidden { get; set; }
    public int iHealth { get; set; } = 1;

    public static GameManager GetInstance()
    {
        if (mInstance.IsAlive()) return mInstance;
        // Numbers and dates read the same whatever language the computer speaks.
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        return new Node(kObjectName) { Lasts = true }.Add<GameManager>();
    }

    protected override void OnCreated()
    {
        mInstance = this;
        Protocol.Rooms.GameData.Current = GameData;
        mReader = new ServerEventReader(this);
        SFS = Node.Add<SFSManager>();
        PollRequestManager.Init(this);
        GameplayEventPublisher = new GameplayEventPublisher(GameplayEventSystem, AcsEventsSystem);
        gameMatchHandler = new GameMatchHandler();
        acsMatchEventHandler = new ACSMatchEventHandler(AcsEventsSystem, gameMatchHandler, this, OnMatchEndResponse);
        gameDataMatchEventHandler = new GameDataMatchEventHandler(gameMatchHandler, this, OnMatchEndResponse);
        Tarsel.Analytics.GameAnalyticsEventTracker.Instance.StartTracking(zor.EventParameterMapping.GetParameterValue);
        analyticsHandler = new QZ.Core.ACSDataAnalyticsHandler(AcsEventsSystem, this);
        GameplayEventPublisher.AddListeners();
        GameActionManager.SDKActions.OnPlayerGameFetched += OnPlayerGameFetched;
        QZ_GameEventHandler.Instance().OnGameStateChanged += OnGameStateChanged;
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDestroyed()
    {
        GameplayEventPublisher.RemoveListeners();
        GameActionManager.SDKActions.OnPlayerGameFetched -= OnPlayerGameFetched;
        QZ_GameEventHandler.Instance().OnGameStateChanged -= OnGameStateChanged;
        Scenes.Loaded -= OnSceneLoaded;
        if (mInstance == this) mInstance = null;
    }

    /// <summary>Starts the backend and signs the player in; a retry after a failure calls it again.</summary>
    public void Init(Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete, Action<float>? onInitProgress)
    {
        if (!IsInitialized)
        {
            ProfileManager = new ProfileManager();
            ProfileManager.ChooseFirstFps();
            Clock.Rate = ProfileManager.StoredGameFps;
            IsInitialized = true;
        }
        VLSDKManager.Instance.Init(response => OnInitCallback(response, onInitComplete), onInitProgress);
        this.SyncGameConfigs();
    }

    /// <summary>Backend polling rests while a match runs.</summary>
    public bool CanFetchData() => gameState is SubState.None or SubState.Lobby or SubState.GameStats;

    public Profile GetMyProfile() => GameData.MyProfile;

    /// <summary>The player's record as the backend sealed it; only the servers can read it.</summary>
    public string GetPlayerGameCustomData() => VLSDKManager.CurrentPlayerGame?.Data ?? "";

    /// <summary>The statistics by which the rooms are made up.</summary>
    public void CopyStatsToProfile()
    {
        foreach (string key in Profile.statKeys) GameData.MyProfile.stats[key] = GameData.ProfileStats.GetStatAsInt(key);
    }

    public void HandleServerEvents(string cmd, KeyValues data) => mReader.HandleServerEvents(cmd, data);

    /// <summary>Reacts to an event itself, then tells everybody who listens.</summary>
    public void PublishEvent(string name, CoreEvent? told)
    {
        switch (told)
        {
            case GameEnteredEvent:
                InGame = true;
                break;
            case DisconnectedEvent:
                InGame = false;
                GameData.CurrentPlayedGameId = "";
                break;
        }
        RaiseEvent?.Invoke(name, told);
    }

    public void OnMatchEndResponse(GameEndResponse gameEndResponse)
    {
        this.ClearSFSRoomCode();
        this.ClearPowerUpSlotCounts();
        LastGameEndResponse = gameEndResponse;
        OnGameEndResponse?.Invoke(gameEndResponse);
    }

    public void RestGameEndResponse() => LastGameEndResponse = null;

    public GameEndDisplayStats GetGameEndDisplayStats() =>
        (this.IsACS() ? acsMatchEventHandler : gameDataMatchEventHandler).GetGameEndDisplayStats();

    /// <summary>The callback gets the success and the backend's message.</summary>
    public void UpdateName(string displayName, Action<bool, string>? callback)
    {
        if (string.IsNullOrEmpty(displayName)) return;
        if (displayName == VLSDKManager.CurrentPlayer?.displayName)
        {
            callback?.Invoke(true, "");
            return;
        }
        VLSDKManager.Instance.UpdatePlayer(displayName, VLSDKManager.CurrentPlayer?.userName ?? "", Gender.Male, response =>
        {
            if (response is { IsSuccess: true, Response: { } profile }) UpdateMyUser(profile, VLSessionManager.GetInstance().GetSessionToken());
            callback?.Invoke(response.IsSuccess, response.StatusMessage);
        });
    }

    public string GetPlayerAge() => LocalStorage.Instance.GetString(kPlayerAge, kNoAge);
    public bool HasPlayerAge() => LocalStorage.Instance.HasKey(kPlayerAge);
    public void SavePlayerAge(string value) => LocalStorage.Instance.SetString(kPlayerAge, value);

    /// <summary>The country that the player stands for; the chat puts him into its channel.</summary>
    public void SaveCountry(string countryCode, bool notify)
    {
        CountryFlagDetailManager.CurrentSelectedCountry = countryCode;
        if (notify) QZ_GameEventHandler.Instance().OnCountryChangedByPlayer?.Invoke(countryCode);
        if (countryCode.Length > 0) VLSDKManager.Instance.UpdateCountry(countryCode, null);
    }

    protected override void OnStep() => GameData.State?.CountDownTimers((int)(Clock.Step * 1000f));

    protected override void OnPaused(bool paused) => TriggerAppInForeground(!paused);

    /// <summary>Rooms are told by the scenes that run in them; here it is only about what may have grown old.</summary>
    public void TriggerAppInForeground(bool isInForeground)
    {
        if (!isInForeground)
        {
            backgroundTimeStamp = Util.CurrentUTCTimestamp;
            return;
        }
        if (backgroundTimeStamp > 0 && Util.CurrentUTCTimestamp - backgroundTimeStamp > numSecondsToRefreshConfig)
        {
            VLSDKManager.Instance.SyncPlatformConfigs();
            this.SyncGameConfigs();
        }
        backgroundTimeStamp = 0;
    }

    protected override void OnQuit()
    {
        if (SFS.IsConnected()) SFS.LeaveGame(LeaveGameReason.DISCONNECTION, ErrorCode.NONE);
    }

    void OnInitCallback(VLAPIResponse<VLPlayerProfile> response, Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete)
    {
        if (response.IsSuccess && !VLSDKManager.IsCachedUser)
        {
            VLSDKManager.Instance.RegisterWithDevice(GameSettingsManager.RandomNickName, registration => OnRegistered(registration, onInitComplete));
            return;
        }
        if (response is { IsSuccess: true, Response: { } profile }) SetUpPlayer(profile, response.Token);
        onInitComplete?.Invoke(response);
    }

    void OnRegistered(VLRegisterResponse registration, Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete)
    {
        onInitComplete?.Invoke(new VLAPIResponse<VLPlayerProfile>(registration.ResponseStatus, registration.profile, registration.Token));
        if (registration is { IsSuccess: true, profile: { } profile }) SetUpPlayer(profile, registration.Token);
    }

    /// <summary>Everything that needs to know who plays, in the order in which one builds on the other.</summary>
    void SetUpPlayer(VLPlayerProfile profile, string? token)
    {
        if (configData is null)
        {
            configData = new GameConfigData();
            configData.SetupABTestData();
        }
        QZRegionServerManager.Init();
        ProfileManager.Init();
        // The rooms of the game's own server ended with the game.
        if (ServerAddress.Current.Certificate != null) this.ClearSFSRoomCode();
        UpdateMyUser(profile, token);
        if (VLSDKManager.CurrentPlayerGame is not { } record) return;
        this.SetupHeroServices(record);
        CrateManager ??= new CrateManager(VLSDKManager.Instance.PlayerCrateService);
        OnPlayerGameFetched(record);
    }

    void UpdateMyUser(VLPlayerProfile profile, string? token) => ProfileManager.UpdateFromOstraEngineProfile(
        profile.playerId, profile.shortId, profile.displayName, profile.userName, token ?? "", VLSDKManager.Instance.SDK.IsTester);

    void OnPlayerGameFetched(VLPlayerGame record)
    {
        GameData.ProfileStats = new ProfileStats(record);
        CopyStatsToProfile();
        Tarsel.Analytics.QZGameAnalyticsDataHandler.RestoreAnalyticsData(record);
        this.SetCurrentHeroInProfile(record);
        OnProfileStatsUpdated?.Invoke(GameData.ProfileStats);
    }

    void OnGameStateChanged(SubState state)
    {
        gameState = state;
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

    /// <summary>At home nobody is in a room any more, whichever way led there.</summary>
    void OnSceneLoaded(string scene)
    {
        if (scene == QZ_UI_Screen_Strings.kMainMenuSceneName) gameState = SubState.None;
    }
}
