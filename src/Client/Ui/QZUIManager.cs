using System.Collections;
using Protocol.Rooms;
using Tarsel.Analytics;
using Tarsel.Core;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Loads the scenes: the main menu, a lobby or a match.</summary>
public sealed class QZUIManager : MonoBehaviorSingletonPersistentOnCreate<QZUIManager>
{
    static readonly PlayerOwned<QZGameOptions> sSelectedGameOption = new();

    const string kDefaultGameScene = "py_scene";
    const string kStoreView = "offer", kCustomView = "c", kPassOffer = "bpoff";

    PopUp.Id? mRequiredScreenId;
    PopUp.Data? mScreenInputData;
    bool mShouldClosePreviousScreen;
    string currentScreenLoading = "";
    Job? loading;
    IDeeplinkHandler? deeplinkHandler;

    /// <summary>How the player starts to play: eHostGame once they request a private room, eNone once a lobby loads. Nothing reads it at present.</summary>
    public static QZGameOptions SelectedGameOption { get => sSelectedGameOption.Value; set => sSelectedGameOption.Value = value; }

    /// <summary>Progress of the scene that is loading, from 0 to 1.</summary>
    public float LoadProgress => loading?.Progress ?? 1;

    protected override void OnCreated() => Scenes.Loaded += OnSceneLoaded;
    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    public void LoadScene(string screenPath, PopUp.Id? popUpId) => LoadSceneAndShowScreen(screenPath, showLoadingAnim: true, popUpId);

    /// <summary>
    /// Loads a scene, unless it is being loaded already. In the main menu, also opens the given screen. The home screen opens instead if no screen is given,
    /// or if it would be the game options or an event's page.
    /// </summary>
    public void LoadSceneAndShowScreen(string screenPath, bool showLoadingAnim, PopUp.Id? popUpId = null, PopUp.Data? data = null,
        bool shouldClosePreviousScreen = true, bool forceLoadScene = false)
    {
        if (screenPath == currentScreenLoading && !forceLoadScene) return;
        bool isPartOfHome = popUpId is null || popUpId == ScreenId.EventSeasonDetailsScreenId || popUpId == ScreenId.GameOptionScreenId;
        bool opensHome = screenPath == kMainMenuScene && isPartOfHome;
        mRequiredScreenId = opensHome ? ScreenId.HomeScreenId : popUpId;
        mScreenInputData = data;
        mShouldClosePreviousScreen = shouldClosePreviousScreen;
        // An open main menu is kept only if the caller passes its short scene name. At present all callers pass the full path, so the menu is loaded again.
        bool keepsOpenMenu = screenPath == kMainMenuSceneName && Scenes.Active == kMainMenuSceneName && !forceLoadScene;
        if (keepsOpenMenu)
        {
            GameManager.GetInstance().MultiTouchEnable(false);
            // Opens the required screen, as if the menu had just been loaded.
            OnSceneLoaded(Scenes.Active);
            return;
        }
        // Lobbies and matches need several touches at once. The screens of the menu switch that off again.
        GameManager.GetInstance().MultiTouchEnable(true);
        currentScreenLoading = screenPath;
        if (showLoadingAnim) UIManager.Instance.PushLoadingScreen(isScene: true);
        // Loading a match freezes the window, so the loading screen with the map is shown completely before that.
        if (UIManager.Instance.GetScreen(ScreenId.LoadingSceneUIScreenId) is SceneLoadingScreen { ShowsMapName: true } cover)
            Renderer.HoldUntilWhole(() => Run(LoadBehind(cover, screenPath)));
        else
            Load(screenPath).Forget();
    }

    /// <summary>Waits until the loading screen is visible and its rules have had time to be read. Then loads the scene, which freezes the window.</summary>
    IEnumerator LoadBehind(SceneLoadingScreen cover, string screenPath)
    {
        // Gives the window a frame to show the loading screen.
        yield return null;
        yield return Wait.Until(() => !cover.IsAlive() || !cover.HasRulesToRead);
        // The player may have gone back in the meantime.
        if (currentScreenLoading == screenPath) Load(screenPath).Forget();
    }

    async Task Load(string screenPath)
    {
        var job = loading = Scenes.Load(screenPath);
        await job;
        if (currentScreenLoading == screenPath) currentScreenLoading = "";
        if (!job.Succeeded) OnLoadFailed(isMainMenu: screenPath == kMainMenuScene);
    }

    /// <summary>Takes the player home with a message, instead of leaving them at the loading screen.</summary>
    void OnLoadFailed(bool isMainMenu)
    {
        UIManager.Instance.PopLoadingScreen();
        // Going home would load the main menu again.
        if (isMainMenu) return;
        GameManager game = GameManager.GetInstance();
        if (game.IsTryHeroTutorial) GameAnalyticsEventTracker.Instance.LogFTUEFunnel("Tutorial_start_fail");
        game.EndOfflineScene();
        GoHome(new ScreenNavigationArgs(showLoadingAnim: false));
        QZPopUpManager.Instance?.ShowNotice(CONNECTION_FAILED);
    }

    public void GoHome(ScreenNavigationArgs args)
    {
        GameManager game = GameManager.GetInstance();
        if (game.gameState != SubState.None && args.shouldLeaveGameLobby) game.SFS.LeaveGame(args.leaveGameReason, ErrorCode.NONE);
        LoadSceneAndShowScreen(kMainMenuScene, args.showLoadingAnim, args.popupId, args.data);
    }

    public void LoadGameScene(GameMap map)
    {
        if (GameManager.GetInstance().configData?.gameDataConfig.GetBundleInfoConfig(map) is not { } bundle)
        {
            OnLoadFailed(isMainMenu: false);
            return;
        }
        if (AddressOf(bundle) != currentScreenLoading) UIManager.Instance.PushLoadingScreen(isScene: true, map);
        LoadSceneAndShowScreen(AddressOf(bundle), showLoadingAnim: false);
    }

    public string? GetGameSceneAddress(GameMap map) =>
        GameManager.GetInstance().configData?.gameDataConfig.GetBundleInfoConfig(map) is { } bundle ? AddressOf(bundle) : null;

    /// <summary>
    /// Loads the lobby of the room that the player has entered, or its match if that is already running. If the map can't be loaded, leaves the room.
    /// </summary>
    public void LoadGameLobby(bool isRejoin, bool hideLoading)
    {
        UIManager.Instance.PushLoadingScreen(isScene: true);
        // If the match is already running, this loads it. In a classic room, the lobby does that.
        if (IsLoadGameSceneWhenGameIsInProgress(isRejoin)) return;
        GameMapDownloader.LoadMap(GameManager.GetInstance().Map, isLoaded =>
        {
            if (isLoaded) EnterLobby();
            else ReturnToMenu();
            if (hideLoading) UIManager.Instance.PopLoadingScreen();
        });
    }

    void EnterLobby()
    {
        // The match may have begun while its map was downloading.
        if (IsLoadGameSceneWhenGameIsInProgress()) return;
        SelectedGameOption = QZGameOptions.eNone;
        bool isActorRoom = GameManager.GetInstance().GameData.Game is null;
        LoadSceneAndShowScreen(isActorRoom ? kSquadLobbyScene : kClassicLobbyScene, showLoadingAnim: false);
    }

    void ReturnToMenu()
    {
        GameManager.GetInstance().SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        if (Scenes.Active == kMainMenuSceneName) UIManager.Instance.PopLoadingScreen();
        else LoadSceneAndShowScreen(kMainMenuScene, showLoadingAnim: false);
    }

    /// <summary>Loads the match of an actor-component room. Returns false if no match is running, or in a classic room.</summary>
    /// <param name="isRejoin">True for a player who rejoins. They also enter a match that has just ended, to see its results.</param>
    public bool IsLoadGameSceneWhenGameIsInProgress(bool isRejoin = false)
    {
        GameManager game = GameManager.GetInstance();
        string? status = Util.GetGameStatus()?.CurrentStatus;
        bool isRunning = status == Statuses.IN_PROGRESS;
        bool showsResults = isRejoin && status == Statuses.GAME_END;
        if (!isRunning && !showsResults) return false;
        LoadGameScene(game.Map);
        return true;
    }

    /// <summary>
    /// If the match has ended while its scene was loading, loads the lobby and returns true. The scene itself wasn't listening to events yet.
    /// </summary>
    public bool LoadGameLobbyWhenMatchIsOver()
    {
        GameManager game = GameManager.GetInstance();
        // The data of a room remains after the connection to it is lost.
        if (!game.SFS.IsConnectedToGameRoom()) return false;
        // Classic rooms and actor-component rooms store their status in different places.
        bool isInLobby = game.GameData.IsGameInLobby(isRejoin: false)
            || Util.GetGameStatus()?.CurrentStatus is Statuses.LOBBY or Statuses.STARTING or Statuses.REPLAY_LOBBY;
        if (isInLobby) LoadGameLobby(isRejoin: false, hideLoading: false);
        return isInLobby;
    }

    public void SetDeeplinkHandler(IDeeplinkHandler handler) => deeplinkHandler = handler;

    public void GoToStore(string category, string itemId, bool dailyLoginCustimzationDeeplink) => deeplinkHandler?.ProcessDeeplink(new VLDeeplinkData
    {
        View = kStoreView,
        Category = category,
        Item = itemId.Length > 0 ? itemId : null,
        isDailyLoginCustmizationLink = dailyLoginCustimzationDeeplink,
    });

    public void ShowBattlePassOffer() => deeplinkHandler?.ProcessDeeplink(new VLDeeplinkData { View = kCustomView, DeeplinkType = kPassOffer });

    /// <summary>
    /// If the player is blocked, asks whether to unblock them. The callback receives whether they are unblocked now. It isn't called on CANCEL.
    /// </summary>
    public static void CheckAndShowUnblockUserConfirmation(string userId, Action<bool> callback)
    {
        if (!VLSDKManager.Instance.IsUserBlocked(userId))
        {
            callback(true);
            return;
        }
        // CANCEL is the positive button here. The alert highlights CONFIRM nevertheless.
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get("CONFIRM_UNBLOCK_USER"),
            onClickOfPosBtn: DefaultAlertInfo.JustClose, posBtnText: CANCEL, onClickOfNegBtn: Unblock, negBtnText: CONFIRM);

        void Unblock() => VLSDKManager.Instance.UnblockUser(VLConstants.ClientGameId, VLSDKManager.PlayerId, userId, (isUnblocked, _, _) =>
        {
            if (!isUnblocked) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            callback(isUnblocked);
        });
    }

    static string AddressOf(BundleInfoConfig bundle) => bundle.SceneAddress.Length > 0 ? bundle.SceneAddress : kDefaultGameScene;

    /// <summary>Resets what a match has left behind. Only called once the main menu has loaded, since the old scene runs until then.</summary>
    static void CleanUpAfterMatch()
    {
        GameManager.GetInstance().GameObjectData.reset();
        // Deeplinks and changes of the account can also end a tutorial. The next match must not count as one.
        GameManager.GetInstance().EndOfflineScene();
        var matchScreens = MatchFamilies.All.SelectMany(family => family.RoundScreens.Concat(family.ResultScreens));
        foreach (var id in matchScreens.Where(UIManager.Instance.IsOpen)) UIManager.Instance.CloseScreenById(id.name);
    }

    void OnSceneLoaded(string scene)
    {
        currentScreenLoading = "";
        // Lobbies and matches reset the lists of figures by themselves.
        if (scene == kMainMenuSceneName) CleanUpAfterMatch();
        if (mRequiredScreenId is not { } required)
        {
            // There is no screen to open in a lobby or match. The menus that led there are closed.
            QZScreenManager.HideCurrentScreen();
            UIManager.Instance.QueuePopTo(ScreenId.GameModeScreenId, include: true);
            return;
        }
        // Only the main menu opens the required screen.
        if (scene != kMainMenuSceneName) return;
        // The player has left a classic room.
        if (GameManager.GetInstance() is { GameData.Game: not null, SFS.GameRoom: null } game) game.ResetGameData();
        var data = mScreenInputData;
        mRequiredScreenId = null;
        mScreenInputData = null;
        // A new screen replaces the loading screen. One that was open all the time doesn't, so the loading screen is closed here.
        if (UIManager.Instance.IsOpen(required)) UIManager.Instance.PopLoadingScreen();
        UIManager.Instance.QueuePush(required, data, shouldHideCurrentScreen: mShouldClosePreviousScreen, shouldShowScreenAnimation: false);
    }
}
