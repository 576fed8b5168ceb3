using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.Game;

/// <summary>Runs the lobby of actor-component rooms: connects its scenery, figures and views, and leads into the match.</summary>
public sealed class GameLobbyManager : Component, IGameSessionManager
{
    const string kScreenName = "lobby";
    const float kFirstExitTime = 0.3f, kLastExitTime = 1.4f;

    [Field] LobbyViewController m_lobbyViewController = null!;
    [Field] PlayerSpawnController m_spawnController = null!;
    [Field] LobbyEnvironmentController m_environmentController = null!;
    [Field] GameAudioController m_gameAudioController = null!;
    [Field] Sound mWhistle = null!;
    [Field] Vector2 mDoor;
    [Field] Stick? fixedJoystick;
    [Field] Stick? floatingJoystick;

    readonly LobbyReport mReport = new();
    GameEnteredEventListener? gameEnteredEventListener;
    LobbyLevels? mLevels;
    bool isLoadingScene;

    /// <summary>True once the lobby listens to events. It never does if the match began while its scene was loading.</summary>
    bool isInit;

    public string MainPlayerId => VLSDKManager.PlayerId;
    public bool IsSquadLobby => true;
    public GeneralSettings? PlayerSetGameSettingValues => Manager.PlayerSetGameSettingValues;
    public GeneralSettings? DefaultGameSettingValues => Manager.DefaultGameSettingValues;
    public string GameEventId { get; private set; } = "";

    public OnLobbyPlayerJoinedDel? OnPlayerJoined { get; set; }
    public OnLobbyPlayerLeftDel? OnPlayerLeft { get; set; }
    public OnLobbyStateUpdatedDel? OnGameStatusUpdated { get; set; }
    public OnLobbyStateUpdatedDel? OnGameSettingsUpdated { get; set; }
    public OnLatencyUpdatedDel? OnLatencyUpdated { get; set; }
    public OnLobbyStateUpdatedDel? OnSpectatorCountUpdated { get; set; }
    public OnLobbyStateUpdatedDel? OnExtraPlayer { get; set; }
    public OnDisconnectedDel? OnDisconnected { get; set; }
    public OnLobbyStateUpdatedDel? OnPlayerAvatarUpdated { get; set; }
    public OnAnimationChangedDel? OnAnimationChanged { get; set; }
    public OnLobbyStateUpdatedDel? OnFullStateRefresh { get; set; }
    public OnLobbyStateUpdatedDel? OnSettingChanged { get; set; }
    public OnChatMsgReceivedDel? OnChatMsgReceived { get; set; }

    static GameManager Manager => GameManager.GetInstance();
    static State? Room => Manager.GameData.State;
    static string? RoomStatus => Util.GetGameStatus()?.CurrentStatus;

    protected override void OnFirstFrame() => StartLobby().Forget();

    protected override void OnEnabled()
    {
        UIManager.Instance.CloseScreen(ScreenId.TDMGameEndStatsScreenId, playAnimation: false);
        Manager.GameplayEventSystem.GameStatusChanged += OnStatusChanged;
        Manager.ProfileManager.iKickRemainingCount = ProfileManager.KicksPerLobby;
        Manager.ProfileManager.isKickRunningOn = false;
    }

    protected override void OnDisabled()
    {
        Manager.GameplayEventSystem.GameStatusChanged -= OnStatusChanged;
        Manager.ProfileManager.iKickRemainingCount = ProfileManager.KicksPerMatch;
        Manager.ProfileManager.isKickRunningOn = false;
    }

    protected override void OnDestroyed()
    {
        if (isInit)
        {
            Manager.RaiseEvent -= ListenToEvents;
            QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated -= OnItemsUpdated;
            EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        }
        m_spawnController.Reset();
        m_lobbyViewController.Reset();
        m_gameAudioController.Reset();
        gameEnteredEventListener?.Dispose();
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused) CheckConnection();
    }

    async Task StartLobby()
    {
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.Lobby);
        Manager.DefaultGameSettingValues = Room.GeneralSettings()?.Clone();
        TakeSettingsFromRoom();
        QZGameAnalyticsDataHandler.SetCurrentMatchMode(Manager.Mode);
        Manager.GameObjectData.reset();
        GamePlaySettingManager.SetServerEventListeners();
        Manager.ProfileManager.isGameMatchStartingEvent = Manager.ProfileManager.isShowTwoOptionsButton = false;
        // The match may have begun while this scene was loading.
        if (RoomStatus == Statuses.IN_PROGRESS)
        {
            LoadScene(Manager.Map);
            return;
        }
        isInit = true;
        Manager.RaiseEvent += ListenToEvents;
        QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated += OnItemsUpdated;
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        LobbyReport.LogStep("Map_Load_Start");
        await LoadLobbyMap().For(this);
        mReport.RoomEntered();
        gameEnteredEventListener = new GameEnteredEventListener(Manager, OnGameEnteredEvent);
    }

    /// <summary>Copies the room's settings for the host to edit. Changes don't count until they are sent.</summary>
    static void TakeSettingsFromRoom()
    {
        Manager.PlayerSetGameSettingValues = Room.GeneralSettings()?.Clone();
        QZGameAnalyticsDataHandler.SetIsDefaultGameSettingUsed(Room.GeneralSettings()?.IsDefault ?? true);
    }

    Task LoadLobbyMap() => m_environmentController.LoadLobby(Manager.Map, Manager.IsPublic(), OnMapLoaded, forceDownload: true);

    public void RefreshLobby() => LoadLobbyMap().Forget();

    void OnMapLoaded(bool success)
    {
        if (!this.IsAlive() || isLoadingScene) return;
        // The host may have changed to a classic mode while the lobby was loading.
        if (!Manager.IsACS() && Manager.HasRoom())
        {
            GoToClassicLobby();
            return;
        }
        LobbyReport.LogStep(success ? "Map_Load_Success" : "Map_Load_Fail");
        if (!success)
        {
            Manager.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
            GoHome(ScreenId.HomeScreenId);
            return;
        }
        if (m_spawnController.IsInitalized) m_spawnController.SetSpawnPoints(m_environmentController.GetLobbyObject());
        else InitLobby(isRefresh: false);
    }

    void InitLobby(bool isRefresh)
    {
        m_spawnController.Init(this, m_environmentController.GetLobbyObject());
        m_lobbyViewController.Init(this, m_gameAudioController, isRefresh);
        m_gameAudioController.Init(this);
        TakeMainPlayer();
        GameEventId = Manager.SquadEventId;
        Manager.SquadEventId = "";
        var chosenEvent = GameEventId.Length > 0 ? GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(GameEventId) : null;
        if (chosenEvent is { eventCustomData.ShowDetailPopup: true })
        {
            m_lobbyViewController.ShowEventDetailPopup(chosenEvent);
            mReport.currPrivacyChange = GamePrivacyChange.Switched;
        }
        Manager.PlayerCanvasMode = PlayerCanvasMode.eLobby;
        // If the connection has been lost already, the views aren't notified any more. So this is checked here.
        CheckConnection();
        if (PlayerSetGameSettingValues is not { } settings) return;
        // Voice chat is off only in the host's copy of the settings. The room doesn't receive this value, and uses the voice chat of its mode.
        settings.voiceChat = (int)Protocol.Rooms.VoiceChat.NEVER;
        // When the room receives the settings, it checks who can pay the fee.
        if (!settings.isPublic) SaveLobbySetting();
    }

    public void TakeMainPlayer()
    {
        if (Room.MyPlayer()?.Id is not { } id || GetPlayerController(id) is not { } me) return;
        me.mainPlayer = true;
        me.joystick = fixedJoystick;
        me.floatingJoystick = floatingJoystick;
    }

    void ListenToEvents(string eventName, CoreEvent? gameEvent)
    {
        switch (gameEvent)
        {
            case PlayerJoinedEvent joined:
                mReport.OnPlayerJoined(joined.Id);
                OnPlayerJoined?.Invoke(joined.Id);
                break;
            case PlayerLeftEvent left: OnPlayerLeft?.Invoke(left.Id); break;
            case NewChatEvent chat: OnChatMsgReceived?.Invoke(chat); break;
            case AnimationDataEvent { AnimationData: { } animation }: OnAnimationChanged?.Invoke(animation); break;
            case FullStateRefreshEvent:
                InitLobby(isRefresh: true);
                UIManager.Instance.PopLoadingScreen();
                OnFullStateRefresh?.Invoke();
                break;
            case GameStatusUpdatedEvent: OnGameStatusUpdated?.Invoke(); break;
            case LatencyMearsuredEvent latency: OnLatencyUpdated?.Invoke(latency.Latency); break;
            case PlayerAvatarUpdatedEvent avatar when VLSDKManager.IsMe(avatar.Id): OnPlayerAvatarUpdated?.Invoke(); break;
            case DisconnectedEvent disconnected: OnDisconnected?.Invoke(disconnected.Reason); break;
            case SpectatorCountUpdatedEvent: OnSpectatorCountUpdated?.Invoke(); break;
            // The server never starts this timer.
            case GameTimerUpdatedEvent { TimerType: TimerType.GAP_MATCH_TIMER }: m_lobbyViewController.ShowLoading(true); break;
            case null when eventName == "ExtraPlayer": OnExtraPlayer?.Invoke(); break;
        }
    }

    /// <summary>Applies new settings of the room. The host's own changes come back this way too.</summary>
    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type != Types.GENERAL_SETTINGS || RoomStatus != Statuses.LOBBY) return;
        GameMap mapBefore = PlayerSetGameSettingValues?.Map ?? GameMap.NONE;
        TakeSettingsFromRoom();
        OnSettingChanged?.Invoke();
        Manager.SetLobbyStateOnChat();
        // For a host who has chosen the map in LobbySettingPopUp, mapBefore is that map already, so only the other players load the lobby again. The host
        // doesn't have to, since all maps in the popup have the same lobby.
        if (mapBefore != Manager.Map) RefreshLobby();
    }

    void OnStatusChanged(object? sender, EventData gameEvent)
    {
        switch (gameEvent.Data["status"])
        {
            case Status { CurrentStatus: Statuses.STARTING }:
                QZ_SoundManager.Instance.PlayAudioClip(mWhistle, shouldUseSecondAudioSource: true);
                var nearestFirst = Manager.GameObjectData.PlayersDict.Values.OrderBy(player => Vector2.Distance(player.Node.WorldPosition, mDoor));
                RunOut([.. nearestFirst]);
                break;
            case Status { CurrentStatus: Statuses.IN_PROGRESS }:
                LoadScene(Manager.Map);
                break;
        }
    }

    /// <summary>Sends the players out one after the other, so that they don't crowd at the door.</summary>
    void RunOut(AcsLobbyPlayerController[] players)
    {
        int intervals = Math.Max(1, players.Length - 1);
        for (int i = 0; i < players.Length; i++)
        {
            float exitTime = kFirstExitTime + (kLastExitTime - kFirstExitTime) * i / intervals;
            players[i].RunOut(mDoor, exitTime);
        }
    }

    /// <summary>Loads the scene of the match, unless a scene is already loading.</summary>
    public void LoadScene(GameMap map)
    {
        if (isLoadingScene) return;
        isLoadingScene = true;
        // During a match the room keeps the player's seat, even if the connection breaks while the scene is still loading.
        if (!Room.MyPlayer().IsSpectator()) MatchLine.SaveRejoinData();
        Manager.GameObjectData.reset();
        QZUIManager.Instance.LoadGameScene(map);
    }

    void GoHome(PopUp.Id screen)
    {
        if (isLoadingScene) return;
        isLoadingScene = true;
        Manager.GameObjectData.reset();
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, screen));
    }

    void GoToClassicLobby()
    {
        if (isLoadingScene) return;
        isLoadingScene = true;
        QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
    }

    /// <summary>Called when the server has moved the player from the lobby to another room.</summary>
    void OnGameEnteredEvent(bool asClan)
    {
        UIManager.Instance.CloseScreenById(ScreenId.LobbyLoaderPopupId.name);
        TakeSettingsFromRoom();
        if (!Manager.IsACS()) GoToClassicLobby();
        else if (Manager.IsPublic())
        {
            GameEventId = "";
            mReport.SendGameCreatedEvent();
            QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
        }
        else
        {
            m_lobbyViewController.LoadStaticLobby();
            InitLobby(isRefresh: false);
            UIManager.Instance.PopLoadingScreen();
        }
        mReport.RoomEntered();
    }

    /// <summary>Called after a purchase or a reward. Others in the room then see what the player has put on.</summary>
    void OnItemsUpdated(bool wasDeducted, string currencyType, int amount) => SavePlayerAvatar();

    static void CheckConnection()
    {
        if (!Manager.SFS.IsConnectedToGameRoom()) QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(DISCONNECTED_FROM_GAME);
    }

    public IGameLevelDataManager GetLevelDataManager() => mLevels ??= new LobbyLevels();
    public SubState GetCurrentGameState() => Manager.gameState;
    public Client.GameData GetGameData() => Manager.GameData;
    public GameObjectData GetGameObjectData() => Manager.GameObjectData;
    public AcsLobbyPlayerController? GetPlayerController(string playerId) => Manager.GetPlayerController(playerId);

    public void SetMode(GameMode mode) => Change(settings => settings.Mode = mode);
    public void SetMap(GameMap map) => Change(settings => settings.Map = map);
    public void SetPrivacy(bool isPublic) => Change(settings => settings.isPublic = isPublic);
    public void SetSettingType(bool isDefault) => Change(settings => settings.IsDefault = isDefault);

    public void SetRoomLock(bool isLocked) => Change(settings =>
    {
        settings.IsDefault = false;
        settings.LockRoom = isLocked;
        SaveLobbySetting();
    });

    public void SetGameEventId(string eventId)
    {
        GameEventId = eventId;
        OnSettingChanged?.Invoke();
    }

    void Change(Action<GeneralSettings> change)
    {
        if (PlayerSetGameSettingValues is not { } settings) return;
        change(settings);
        OnSettingChanged?.Invoke();
    }

    public void ResetLobbySetting()
    {
        TakeSettingsFromRoom();
        OnSettingChanged?.Invoke();
    }

    public void SaveLobbySetting()
    {
        if (PlayerSetGameSettingValues is { } settings) Room.SetGeneralSettings(settings);
    }

    public void GoToPublicLobby()
    {
        SetPrivacy(isPublic: true);
        SaveLobbySetting();
    }

    public void ClearGameObjectDataPlayers()
    {
        foreach (var player in Manager.GameObjectData.PlayersDict.Values)
            if (player.IsAlive()) player.Node.Destroy();
        Manager.GameObjectData.PlayersDict.Clear();
    }

    public void AddPlayerToGameObjectData(string playerId, AcsLobbyPlayerController player) => Manager.GameObjectData.PlayersDict[playerId] = player;

    /// <summary>
    /// Starts the match of the chosen event or, if none is chosen, the room's own match. If there are too few players for the room's own match, or
    /// <paramref name="isPublic"/> is true, makes the room public instead, so that others can join.
    /// </summary>
    public void StartGame(bool isPublic)
    {
        if (GameEventId.Length > 0)
        {
            mReport.currPrivacyChange = GamePrivacyChange.Switched;
            SwitchToEvent(GameEventId);
            return;
        }
        bool hasEnoughPlayers = Manager.GameData.GetAllGamePlayersInclGameEnd()?.Count >= Manager.GameData.GetMinPlayerCount();
        // For the analytics, the room has switched only if it becomes public for lack of players, not if the host wanted a public match.
        mReport.currPrivacyChange = hasEnoughPlayers ? GamePrivacyChange.Default : GamePrivacyChange.Switched;
        if (hasEnoughPlayers && !isPublic) Manager.SFS.StartGame();
        else GoToPublicLobby();
    }

    /// <summary>
    /// Starts the match of an event, or the room's own match if the id is empty. For a classic event, the party only moves to another room, where the host has
    /// to start the match again.
    /// </summary>
    public void SwitchToEvent(string eventId)
    {
        Manager.SFS.SwitchToEvent(eventId);
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("View", "Private_Lobby", "Lobby", "Play_Btn");
    }

    public void SavePlayerAvatar()
    {
        if (Manager.GetMyProfile().Avatar is { } avatar) Manager.UpdateAvatar(avatar);
    }

    public void JoinAsPlayer() => RoomEntry.JoinAsPlayer();

    public void ProcessFriendRequestDict(Dictionary<string, bool> friends) => mReport.friendRequestDict = friends;

    public void ExitLobby()
    {
        GameActionManager.UIActions.OnBackKeyNavigation?.Invoke(kScreenName);
        Manager.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }
}
