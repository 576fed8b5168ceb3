using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Brings the player from scene to scene: home, into a lobby, into a match.</summary>
public sealed class QZUIManager
{
    static QZUIManager? mInstance;

    /// <summary>How the player chose to play last.</summary>
    public static QZGameOptions SelectedGameOption;

    PopUp.Id? mRequiredScreenId;
    PopUp.Data? mScreenInputData;
    bool mShouldClosePreviousScreen;
    string currentScreenLoading = "";
    Job? loading;

    QZUIManager() => Scenes.Loaded += OnSceneLoaded;

    public static QZUIManager Instance => mInstance ??= new QZUIManager();

    /// <summary>How far the scene that loads now is, 0 to 1.</summary>
    public float LoadProgress => loading?.Progress ?? 1;

    public void LoadScene(string screenPath, PopUp.Id? popUpId) => LoadSceneAndShowScreen(screenPath, true, popUpId);

    /// <summary>Loads a scene; the screen opens when the main menu is there.</summary>
    public void LoadSceneAndShowScreen(string screenPath, bool showLoadingAnim, PopUp.Id? popUpId = null, PopUp.Data? data = null,
        bool shouldClosePreviousScreen = true, bool forceLoadScene = false, bool isAddressableScene = false)
    {
        if (screenPath == currentScreenLoading && !forceLoadScene) return;
        if (screenPath == kMainMenuScene && (popUpId is null || popUpId == ScreenId.EventSeasonDetailsScreenId || popUpId == ScreenId.GameOptionScreenId))
            popUpId = ScreenId.HomeScreenId;
        (mRequiredScreenId, mScreenInputData, mShouldClosePreviousScreen) = (popUpId, data, shouldClosePreviousScreen);
        if (screenPath == kMainMenuSceneName && Scenes.Active == kMainMenuSceneName && !forceLoadScene)
        {
            OnSceneLoaded(Scenes.Active);
            return;
        }
        currentScreenLoading = screenPath;
        if (showLoadingAnim) UIManager.Instance.PushLoadingScreen(true, GameMap.NONE, LoadingType.DefaultLoading);
        Load(screenPath).Forget();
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
        GoHome(new ScreenNavigationArgs(false));
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(CONNECTION_FAILED, onClickOfPosBtn: () => { }, posBtnText: OK);
    }

    public void GoHome(ScreenNavigationArgs args) => LoadSceneAndShowScreen(kMainMenuScene, args.showLoadingAnim, args.popupId, args.data);

    void OnSceneLoaded(string scene)
    {
        currentScreenLoading = "";
        if (mRequiredScreenId is not { } required)
        {
            QZScreenManager.HideCurrentScreen();
            UIManager.Instance.QueuePopTo(ScreenId.GameModeScreenId, true);
            return;
        }
        if (scene != kMainMenuSceneName) return;
        var data = mScreenInputData;
        (mRequiredScreenId, mScreenInputData) = (null, null);
        UIManager.Instance.QueuePush(required, data, shouldHideCurrentScreen: mShouldClosePreviousScreen, shouldShowScreenAnimation: false);
    }
}
