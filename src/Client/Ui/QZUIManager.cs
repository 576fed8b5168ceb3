using System.Collections;
using Protocol.Rooms;
using Tarsel.Analytics;
using Tarsel.Core;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Brings the player from scene to scene: home, into a lobby, into a match.</summary>
public sealed class QZUIManager : MonoBehaviorSingletonPersistentOnCreate<QZUIManager>
{
    static readonly PlayerOwned<QZGameOptions> sChosen = new();

    const string kDefaultGameScene = "py_scene";
    const string kStoreView = "offer", kCustomView = "c", kPassOffer = "bpoff";

    PopUp.Id? mRequiredScreenId;
    PopUp.Data? mScreenInputData;
    bool mShouldClosePreviousScreen;
    string currentScreenLoading = "";
    Job? loading;
    IDeeplinkHandler? deeplinkHandler;

    /// <summary>How the player chose to play last.</summary>
    public static QZGameOptions SelectedGameOption { get => sChosen.Value; set => sChosen.Value = value; }

    /// <summary>How far the scene that loads now is, 0 to 1.</summary>
    public float LoadProgress => loading?.Progress ?? 1;

    protected override void OnCreated() => Scenes.Loaded += OnSceneLoaded;
    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    public void LoadScene(string screenPath, PopUp.Id? popUpId) => LoadSceneAndShowScreen(screenPath, true, popUpId);

    /// <summary>Loads a scene; the screen opens when the main menu is there.</summary>
    public void LoadSceneAndShowScreen(string screenPath, bool showLoadingAnim, PopUp.Id? popUpId = null, PopUp.Data? data = null,
        bool shouldClosePreviousScreen = true, bool forceLoadScene = false)
    {
        if (screenPath == currentScreenLoading && !forceLoadScene) return;
        if (screenPath == kMainMenuScene && (popUpId is null || popUpId == ScreenId.EventSeasonDetailsScreenId || popUpId == ScreenId.GameOptionScreenId))
            popUpId = ScreenId.HomeScreenId;
        (mRequiredScreenId, mScreenInputData, mShouldClosePreviousScreen) = (popUpId, data, shouldClosePreviousScreen);
        // Never on the way home, which names the menu by its path: then it is loaded anew.
        bool isThere = screenPath == kMainMenuSceneName && Scenes.Active == kMainMenuSceneName && !forceLoadScene;
        GameManager.GetInstance().MultiTouchEnable(!isThere);
        if (isThere)
        {
            OnSceneLoaded(Scenes.Active);
            return;
        }
        currentScreenLoading = screenPath;
        if (showLoadingAnim) UIManager.Instance.PushLoadingScreen(isScene: true);
        if (UIManager.Instance.GetScreen(ScreenId.LoadingSceneUIScreenId) is SceneLoadingScreen { ShowsPlace: true } cover)
            Renderer.HoldUntilWhole(() => Run(LoadBehind(cover, screenPath)));
        else
            Load(screenPath).Forget();
    }

    /// <summary>The lobby stands still while a match loads, so its place is seen first.</summary>
    IEnumerator LoadBehind(SceneLoadingScreen cover, string screenPath)
    {
        // a frame for the window to show it
        yield return null;
        yield return Wait.Until(() => !cover.IsAlive() || !cover.HasRulesToRead);
        // he may have turned back
        if (currentScreenLoading == screenPath) Load(screenPath).Forget();
    }

    async Task Load(string screenPath)
    {
        var job = loading = Scenes.Load(screenPath);
        await job;
        if (currentScreenLoading == screenPath) currentScreenLoading = "";
        if (!job.Succeeded) OnLoadFailed(screenPath);
    }

    /// <summary>A scene that can't be had must not leave the player before a loading screen.</summary>
    void OnLoadFailed(string screenPath)
    {
        UIManager.Instance.PopLoadingScreen();
        if (screenPath == kMainMenuScene) return;
        GameManager game = GameManager.GetInstance();
        if (game.IsTryHeroTutorial) GameAnalyticsEventTracker.Instance.LogFTUEFunnel("Tutorial_start_fail");
        game.EndOfflineScene();
        GoHome(new ScreenNavigationArgs(false));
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
            OnLoadFailed(map.ToString());
            return;
        }
        if (AddressOf(bundle) != currentScreenLoading) UIManager.Instance.PushLoadingScreen(true, map, LoadingType.DefaultLoading);
        LoadSceneAndShowScreen(AddressOf(bundle), false);
    }

    public string? GetGameSceneAddress(GameMap map) =>
        GameManager.GetInstance().configData?.gameDataConfig.GetBundleInfoConfig(map) is { } bundle ? AddressOf(bundle) : null;

    /// <summary>Into the lobby of the room that the player has entered, or straight into its match when that runs already.</summary>
    public void LoadGameLobby(bool isRejoin, bool hideLoading)
    {
        UIManager.Instance.PushLoadingScreen(isScene: true);
        if (IsLoadGameSceneWhenGameIsInProgress(isRejoin)) return;
        GameMapDownloader.LoadMap(GameManager.GetInstance().Map, isThere =>
        {
            if (isThere) EnterLobby();
            else TurnBack();
            if (hideLoading) UIManager.Instance.PopLoadingScreen();
        });
    }

    void EnterLobby()
    {
        // The match may have begun while its map was on the way.
        if (IsLoadGameSceneWhenGameIsInProgress()) return;
        if (SelectedGameOption == QZGameOptions.eHostGame || !GameManager.GetInstance().IsPublic()) SelectedGameOption = QZGameOptions.eNone;
        LoadSceneAndShowScreen(GameManager.GetInstance().GameData.Game is null ? kSquadLobbyScene : kClassicLobbyScene, false);
    }

    void TurnBack()
    {
        GameManager.GetInstance().SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        if (Scenes.Active == kMainMenuSceneName) UIManager.Instance.PopLoadingScreen();
        else LoadSceneAndShowScreen(kMainMenuScene, false, ScreenId.GameOptionScreenId);
    }

    /// <param name="isRejoin">Who is back after the end still wants to see how it went.</param>
    public bool IsLoadGameSceneWhenGameIsInProgress(bool isRejoin = false)
    {
        GameManager game = GameManager.GetInstance();
        string? status = Util.GetGameStatus()?.CurrentStatus;
        if (status != Statuses.IN_PROGRESS && !(isRejoin && status == Statuses.GAME_END)) return false;
        LoadGameScene(game.Map);
        return true;
    }

    /// <summary>Back to the others, if their match was over before its scene had loaded: nobody listened meanwhile.</summary>
    public bool LoadGameLobbyWhenMatchIsOver()
    {
        GameManager game = GameManager.GetInstance();
        // what is known of a room outlives the line to it
        if (!game.SFS.IsConnectedToGameRoom()) return false;
        bool isInLobby = game.GameData.IsGameInLobby(false)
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

    /// <summary>A blocked player must be unblocked before anything is done with him; the callback hears whether it may go on.</summary>
    public static void CheckAndShowUnblockUserConfirmation(string userId, Action<bool> callback)
    {
        if (!VLSDKManager.Instance.IsUserBlocked(userId))
        {
            callback(true);
            return;
        }
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get("CONFIRM_UNBLOCK_USER"),
            onClickOfPosBtn: () => { }, posBtnText: CANCEL, negBtnText: CONFIRM,
            onClickOfNegBtn: () => VLSDKManager.Instance.UnblockUser(VLConstants.ClientGameId,
                VLSDKManager.PlayerId, userId, (isDone, _, _) =>
                {
                    if (!isDone) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
                    callback(isDone);
                }));
    }

    static string AddressOf(BundleInfoConfig bundle) => bundle.SceneAddress.Length > 0 ? bundle.SceneAddress : kDefaultGameScene;

    void OnSceneLoaded(string scene)
    {
        currentScreenLoading = "";
        // Not when the load begins: the old scene still plays then. Lobbies and matches begin their own lists anew.
        if (scene == kMainMenuSceneName)
        {
            GameManager.GetInstance().GameObjectData.reset();
            // Links and changes of accounts lead out of a lesson too: the next match must not take itself for one.
            GameManager.GetInstance().EndOfflineScene();
            foreach (var id in MatchFamilies.All.SelectMany(family => family.RoundScreens.Concat(family.ResultScreens)).Where(UIManager.Instance.IsOpen))
                UIManager.Instance.CloseScreenById(id.name);
        }
        if (mRequiredScreenId is not { } required)
        {
            QZScreenManager.HideCurrentScreen();
            UIManager.Instance.QueuePopTo(ScreenId.GameModeScreenId, true);
            return;
        }
        if (scene != kMainMenuSceneName) return;
        if (GameManager.GetInstance() is { GameData.Game: not null, SFS.GameRoom: null } roomless) roomless.ResetGameData();
        var data = mScreenInputData;
        (mRequiredScreenId, mScreenInputData) = (null, null);
        // A new screen takes the place of the loading one; a screen that was open all the time does not.
        if (UIManager.Instance.IsOpen(required)) UIManager.Instance.PopLoadingScreen();
        UIManager.Instance.QueuePush(required, data, shouldHideCurrentScreen: mShouldClosePreviousScreen, shouldShowScreenAnimation: false);
    }
}
