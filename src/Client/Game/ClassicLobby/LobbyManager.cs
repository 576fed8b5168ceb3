using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Runs the lobby of a classic room: keeps figures and panels up to date with the room, and leads into the match or home.</summary>
public sealed class LobbyManager : Component
{
    /// <summary>Seconds of the last countdown, during which the room's status is STARTING_MATCH.</summary>
    const int kFinalCountdown = 5;

    /// <summary>Seconds after which the black overlay disappears, even if the next scene is still loading.</summary>
    const float kMaxOverlayTime = 15;

    static readonly HashSet<GameStatus> MOVEMENT_ALLOWED_STATUS = [GameStatus.REPLAY_LOBBY, GameStatus.LOBBY, GameStatus.STARTING_MATCH];

    static LobbyManager? instance;

    [Field] LobbyPeople mPeople = null!;
    [Field] LobbyHostPanel mPanel = null!;
    [Field] LobbyHostSettings mSettings = null!;
    [Field] LobbySideButtons mButtons = null!;
    [Field] Sound mBgMusic = null!;
    [Field] Sound mSquidRoyaleBgMusic = null!;
    [Field] bool showGameSettingsAtStart;

    /// <summary>True if private rooms use the lobby that their host has decorated.</summary>
    [Field] bool mMeetsInHostsRoom;

    GameEnteredEventListener? gameEnteredEventListener;
    Action<bool>? onLobbyLoaded;
    GameMap currentMap;
    string? mRoomOwnerId;
    bool isAlreadyLoadingScene;

    public bool sendPositionUpdates { get; private set; }

    /// <summary>True if the player has come back to the room, public or private, after a match in it.</summary>
    public bool IsPrivateMatchReplayed => Room != null && gameManager.GameData.CurrentPlayedGameId == Room.GameId;

    static GameManager gameManager => GameManager.GetInstance();
    static Game? Room => gameManager.GameData.Game;
    static ProfileManager Prefs => gameManager.ProfileManager;

    /// <summary>The player whose decorated room serves as the lobby; null if the map's own lobby is used.</summary>
    Player? RoomOwner => mMeetsInHostsRoom && !gameManager.IsPublic() ? Room?.Host : null;

    /// <summary>True while the lobby of a room that the player has just entered is loading. Lobbies that only replace another one don't count.</summary>
    bool IsEnteringRoom => onLobbyLoaded != null;

    /// <summary>Whole seconds until the room's status changes; 1 if the room has no such timer.</summary>
    static int SecondsToNextStatus => (int)(Room?.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 1);

    public static LobbyManager? GetInstance() => instance.IsAlive() ? instance : null;

    protected override void OnEnabled()
    {
        Prefs.isShowMapObjective = false;
        Prefs.iKickRemainingCount = ProfileManager.KicksPerLobby;
        Prefs.isKickRunningOn = false;
        MenuMusic.PlayLobby(gameManager.GameData.IsSquidRoyale ? mSquidRoyaleBgMusic : mBgMusic);
    }

    protected override void OnFirstFrame()
    {
        instance = this;
        gameManager.GameObjectData.reset();
        GamePlaySettingManager.SetServerEventListeners();
        Prefs.isGameMatchStartingEvent = false;
        Prefs.isShowTwoOptionsButton = false;
        gameManager.RaiseEvent += ListenToEvents;
        gameEnteredEventListener = new GameEnteredEventListener(gameManager, OnGameEnteredEvent);
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        if (gameManager.SFS.IsConnectedToGameRoom()) EnterRoom(OnFirstLoaded);
        else ShowLoss(DISCONNECTED_FROM_GAME);
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.Lobby);
    }

    protected override void OnDisabled()
    {
        Prefs.isGameMatchStartingEvent = false;
        Prefs.isKickRunningOn = false;
        Prefs.iKickRemainingCount = ProfileManager.KicksPerMatch;
        MenuMusic.EndLobby();
        QZPopUpManager.Instance?.HideFriendInvitePopup();
        LobbyLoader.GetInstance()?.CancelLobbyLoad(OnLobbyMapLoaded);
    }

    protected override void OnDestroyed()
    {
        gameManager.RaiseEvent -= ListenToEvents;
        gameEnteredEventListener?.Dispose();
        if (instance == this) instance = null;
    }

    protected override void OnPaused(bool paused)
    {
        bool plays = gameManager.GameData.GetCurrentGamePlayer() is { IsSpectator: false };
        if (paused)
        {
            if (plays) gameManager.SFS.UpdateActiveStatus(false);
        }
        else if (gameManager.SFS.IsConnectedToGameRoom())
        {
            UIManager.Instance.PushLoadingScreen(isScene: false);
            if (plays) gameManager.SFS.UpdateActiveStatus(true);
            gameManager.SFS.FetchLatestState();
        }
        else ShowLoss(DISCONNECTED_FROM_GAME);
    }

    void EnterRoom(Action? then = null)
    {
        HostChoices.Classic.TakeFromRoom();
        QZGameAnalyticsDataHandler.Instance.LobbyJoinedTime = (int)Util.CurrentUTCTimestamp;
        QZGameAnalyticsDataHandler.SetIsDefaultGameSettingUsed(HostChoices.Classic.IsDefault);
        QZGameAnalyticsDataHandler.SetCurrentMatchMode(gameManager.Mode);
        mButtons.SetUpChatScreen(IsPrivateMatchReplayed);
        mSettings.SetGameEventUI().Forget();
        UpdateLobby(gameManager.Map, downloadMap: false, _ =>
        {
            InitGame(gameManager.GameData, spawn: true);
            then?.Invoke();
        });
    }

    void OnFirstLoaded()
    {
        if (IsPrivateMatchReplayed || gameManager.IsPublic() || !gameManager.GameData.IsHost()) return;
        // Sends the room's own settings back to it. The room then sends them to all players.
        GamePlaySettingManager.OnSettingTypeChanged(isDefault: false);
        if (showGameSettingsAtStart && VelMora.StreamerModeManager.Instance.IsCurrentPlayerAStreamer)
            mSettings.OnGameSettingEditBtnClicked(QZGamePlayTabs.eGeneral);
    }

    /// <summary>Loads the lobby for a map, or the decorated room of the host. A new callback replaces one that is still waiting.</summary>
    /// <param name="downloadMap">True to download the map for the match, too. If that fails, the player leaves the room and goes home.</param>
    public void UpdateLobby(GameMap map, bool downloadMap, Action<bool>? callback)
    {
        onLobbyLoaded = callback ?? onLobbyLoaded;
        currentMap = map;
        mRoomOwnerId = RoomOwner?.Id;
        LoadLobby(map);
        if (downloadMap) GameMapDownloader.LoadMap(map, LeaveIfMissing);

        void LeaveIfMissing(bool isThere)
        {
            if (!isThere && this.IsAlive()) LeaveTo(ScreenId.HomeScreenId);
        }
    }

    void LoadLobby(GameMap map)
    {
        if (!gameManager.GameData.IsGameInLobby(isRejoin: false) || LobbyLoader.GetInstance() is not { } loader) OnLobbyMapLoaded(success: false);
        else if (RoomOwner is { } host) loader.LoadCustomLobby(DecoratedLobby.RecordOf(host), OnLobbyMapLoaded);
        else loader.LoadLobby(map, OnLobbyMapLoaded);
    }

    void OnLobbyMapLoaded(bool success)
    {
        UIManager.Instance.PopLoadingScreen();
        mPeople.SetSpawnPoints(LobbyLoader.GetInstance()?.GetLobbyObject());
        var waiting = onLobbyLoaded;
        onLobbyLoaded = null;
        waiting?.Invoke(success);
    }

    /// <summary>Loads another lobby if the map or the owner of the decorated room has changed.</summary>
    void RebuildOnMapChange()
    {
        bool isOtherMap = currentMap != gameManager.Map;
        bool isOtherOwner = mRoomOwnerId != RoomOwner?.Id;
        if (isOtherMap || isOtherOwner) UpdateLobby(gameManager.Map, downloadMap: isOtherMap, callback: null);
    }

    /// <param name="spawn">True if the player has just entered the room, and not only received its whole state again.</param>
    public void InitGame(GameData gameData, bool spawn)
    {
        if (gameData.Game is not { } room)
        {
            // The room has changed to a shooter mode while the lobby was loading, and needs another lobby.
            if (LobbyOf(gameData.Map) is { } lobby) LoadScene(lobby, popUpId: null);
            return;
        }
        UpdateSendPositions(room.GameStatus);
        if (!gameData.IsGameInLobby(isRejoin: false))
        {
            // The match began while the player was loading or away.
            LoadMatch();
            return;
        }
        // The room may still count the player as viewing the results, for example if the match ended while the player was loading it.
        if (gameData.GetMyPlayer() is { IsSpectator: false, InGameStatus: PlayerInGameStatus.IN_GAME_END }) gameManager.SFS.Replay();
        mPeople.syncPlayersWithGameManager(spawnIf: id => spawn && VLSDKManager.IsMe(id), showLeftMsg: false);
        Redraw();
        if (room.NextStatus == GameStatus.STARTING_MATCH) CountDown(SecondsToNextStatus + kFinalCountdown, hideStore: false);
        else if (room.NextStatus is GameStatus.MATCH_INIT or GameStatus.IN_ISLAND_INT)
        {
            // SecondsToNextStatus is 0 during the last second, but the countdown should then still show 1.
            CountDown(Math.Max(1, SecondsToNextStatus), hideStore: true);
        }
        else if (room.GameStatus == GameStatus.REPLAY_LOBBY)
        {
            QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
            mPanel.ShowWaitingForReplayPlayersText(SecondsToNextStatus);
        }
        else EndCountdown();
        gameManager.PlayerCanvasMode = PlayerCanvasMode.eLobby;
    }

    static string? LobbyOf(GameMap map) => map switch
    {
        GameMap.PUMBLE_WAR or GameMap.MUMBAI_MAP or GameMap.RUMBLE_CITY => kSquadLobbyScene,
        GameMap.MUMBAI_BR => kDevilPlaygroundLobby,
        _ => null,
    };

    public void UpdateSendPositions(GameStatus status) => sendPositionUpdates = MOVEMENT_ALLOWED_STATUS.Contains(status);

    public void ListenToEvents(string eventName, CoreEvent? gameEvent)
    {
        if (gameEvent is DisconnectedEvent lost) OnDisconnected(lost.Reason);
        // A player who is still entering needs no update: the lobby is built from the room's latest state afterwards.
        if (Room is null || IsEnteringRoom || isAlreadyLoadingScene) return;
        switch (gameEvent)
        {
            case PlayerJoinedEvent joined:
                mPeople.syncPlayersWithGameManager(spawnIf: id => id == joined.Id, showLeftMsg: false);
                Redraw();
                break;
            case PlayerLeftEvent:
                mPeople.syncPlayersWithGameManager(spawnIf: _ => false, showLeftMsg: true);
                Redraw();
                break;
            case GameStatusUpdatedEvent: OnGameStatusUpdated(Room); break;
            case GameSettingsUpdatedEvent: OnGameSettingsUpdated(); break;
            case FullStateRefreshEvent:
                HostChoices.Classic.TakeFromRoom();
                GamePlaySettingManager.OnGameConfigChanged?.Invoke();
                RebuildOnMapChange();
                InitGame(gameManager.GameData, spawn: false);
                mButtons.RedrawChat();
                UIManager.Instance.PopLoadingScreen();
                break;
            case SpectatorCountUpdatedEvent or PlayerAvatarUpdatedEvent: Redraw(); break;
            case LatencyMearsuredEvent measured: mPanel.SetPing(measured.Latency); break;
            case NewChatEvent { PlayerChat: { } chat }: mButtons.OnNewChat(chat); break;
            case AnimationDataEvent { AnimationData: { } animation }: mPeople.OnAnimation(animation); break;
        }
    }

    void OnGameSettingsUpdated()
    {
        UIManager.Instance.PopLoadingScreen();
        RebuildOnMapChange();
        if (gameManager.GameData.IsMurderMystery) QZGameAnalyticsDataHandler.SetIsDefaultGameSettingUsed(HostChoices.Classic.IsDefault);
        Redraw();
        if (Room is { GameStatus: GameStatus.LOBBY, NextStatus: null }) EndCountdown();
        gameManager.SetLobbyStateOnChat();
    }

    void OnGameStatusUpdated(Game room)
    {
        UpdateSendPositions(room.GameStatus);
        Redraw();
        switch (room.GameStatus, room.NextStatus)
        {
            case (GameStatus.LOBBY, GameStatus.STARTING_MATCH): CountDown(SecondsToNextStatus + kFinalCountdown, hideStore: false); break;
            case (GameStatus.LOBBY, _): EndCountdown(); break;
            case (GameStatus.STARTING_MATCH, GameStatus.MATCH_INIT or GameStatus.IN_ISLAND_INT):
                GameActionManager.PlayerGameActions.OnGameStartInit?.Invoke();
                Prefs.isGameMatchStartingEvent = true;
                CountDown(SecondsToNextStatus, hideStore: true);
                break;
            case (GameStatus.MATCH_INIT, _) when gameManager.Map != GameMap.SQUID_ISLAND:
            case (GameStatus.IN_ISLAND_INT, _) when gameManager.Map == GameMap.SQUID_ISLAND:
                LoadMatch();
                break;
        }
    }

    void Redraw()
    {
        mPanel.Redraw();
        mSettings.Redraw();
        mButtons.Redraw();
        QZPopUpManager.Instance?.UpdateCustomizeStoreParts();
    }

    void CountDown(int startSeconds, bool hideStore)
    {
        mButtons.AllowStores(!hideStore);
        QZPopUpManager.Instance?.HideCurrentActivePopUp(hideStore);
        mPanel.UpdateLobbyUIOnGameStart(startSeconds);
        SaveForRejoin();
    }

    /// <summary>Ends the countdown. A public room then shows what it is waiting for. Despite its name, the panel's method hides no panel.</summary>
    void EndCountdown() => mPanel.HideHostPanelOnNotEnoughPlayer();

    /// <summary>Saves the room for a rejoin: from now on, the room keeps the seat of a player who loses the connection.</summary>
    static void SaveForRejoin()
    {
        if (gameManager.GameData.GetMyPlayer() is { IsSpectator: false }) MatchLine.SaveRejoinData();
    }

    void LoadMatch()
    {
        VLRequestManager.Instance.CancelSentRequests(Room!.Code);
        QZPopUpManager.Instance?.HidePlayerProfileScreen();
        gameManager.GameData.CurrentPlayedGameId = Room.GameId;
        QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.ePlayerMovementSource);
        if (QZUIManager.Instance.GetGameSceneAddress(gameManager.Map) is { } scene && Scenes.Exists(scene))
        {
            SaveForRejoin();
            if (TryLeaveScene()) QZUIManager.Instance.LoadGameScene(gameManager.Map);
            return;
        }
        LeaveRoom();
        ShowLoss(ScriptLocalization.Get("UNKNOWN_ERROR"));
    }

    /// <summary>Called when the player has entered another room, for example to play an event.</summary>
    /// <param name="asClan">True if the host has taken everybody along.</param>
    public void OnGameEnteredEvent(bool asClan)
    {
        if (!this.IsAlive() || isAlreadyLoadingScene) return;
        if (Room is null)
        {
            // The new room isn't a classic one, and has another lobby.
            isAlreadyLoadingScene = true;
            QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
            return;
        }
        if (asClan && !gameManager.GameData.IsHost()) mSettings.OnGameEventSelectedByHost(Room.EventId);
        mPeople.Clear();
        EnterRoom();
    }

    public void LoadScene(string screenPath, PopUp.Id? popUpId)
    {
        if (!TryLeaveScene()) return;
        UIManager.Instance.PushBlackOverlayScreen(value: true, kMaxOverlayTime);
        QZUIManager.Instance.LoadSceneAndShowScreen(screenPath, showLoadingAnim: false, popUpId);
    }

    /// <summary>Clears the lists of figures before another scene is loaded. Returns false if a scene is already loading.</summary>
    bool TryLeaveScene()
    {
        if (isAlreadyLoadingScene) return false;
        isAlreadyLoadingScene = true;
        gameManager.GameObjectData.reset();
        return true;
    }

    public void QuitToOnline() => LeaveTo(ScreenId.GameOptionScreenId);

    public void OnQuitGameBtnTapped()
    {
        QZ.Game.LobbyReport.LogTap("back");
        QZGameAnalyticsDataHandler.LogUIInteractionEventForNewPlayer("Back", "Lobby", "GameMode_Screen", "Lobby_UI");
        TakePlayerToGameOptionScreen();
    }

    public void TakePlayerToGameOptionScreen()
    {
        LeaveRoom();
        GameActionManager.UIActions.OnBackKeyNavigation?.Invoke("lobby");
        gameManager.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        QZUIManager.Instance.LoadScene(kMainMenuScene, ScreenId.GameOptionScreenId);
    }

    void LeaveTo(PopUp.Id screen)
    {
        LeaveRoom();
        LoadScene(kMainMenuScene, screen);
    }

    static void LeaveRoom() => gameManager.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);

    void OnDisconnected(DisconnectionReason reason)
    {
        if (reason == DisconnectionReason.USER_REQUESTED_LEAVE)
        {
            gameManager.ForgetMatch();
            return;
        }
        CloseOverlays();
        DisconnectionNotice.Show(reason);
    }

    void ShowLoss(string message)
    {
        CloseOverlays();
        QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(message);
    }

    void CloseOverlays()
    {
        UIManager.Instance.PopLoadingScreen();
        mPanel.StopCounter();
        mButtons.CloseInGameChatScreen();
    }
}
