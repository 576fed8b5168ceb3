using System.Collections;

namespace Client;

/// <summary>Shows one of the lasting panels at a time: the boot picture or the voice panel.</summary>
public sealed class QZScreenManager : Component
{
    const float kAccountFirst = 0.7f;

    static QZScreenManager? _instance;

    [Field] List<QZAbstractGameScreen> mAllScreens = [];
    QZAbstractGameScreen? _currentScreen, _previousScreen;

    public static QZScreenManager? Instance => _instance.IsAlive() ? _instance : null;

    public static ScreenType CurrentScreenType => GetCurrentActiveScreen();

    protected override void OnCreated()
    {
        if (Instance != null)
        {
            Node.Destroy();
            return;
        }
        _instance = this;
        Node.Lasts = true;
        foreach (var screen in mAllScreens) screen.Node.Active = false;
        ShowScreen(ScreenType.eLoadingScreen, false);
    }

    protected override void OnEnabled() => GameManager.GetInstance().RaiseEvent += OnGameEvent;
    protected override void OnDisabled() => GameManager.GetInstance().RaiseEvent -= OnGameEvent;

    public static void ShowScreen(ScreenType newScreen, bool isForecFullyShown) => Instance?.Switch(newScreen, isForecFullyShown, panel => panel.Show(true));

    public static void ShowScreen(ScreenType newScreen, ScreenInputData screenInputData, bool isForecFullyShown) =>
        Instance?.Switch(newScreen, isForecFullyShown, panel => panel.Show(true, screenInputData));

    public static void GoToPreviousScreen(ScreenType fallbackScreenType, bool isEditMode = false)
    {
        if (fallbackScreenType != ScreenType.eNone) ShowScreen(fallbackScreenType, false);
        else if (Instance?._previousScreen is { } previous) ShowScreen(previous.ScreenType, false);
    }

    public static void HideCurrentScreen()
    {
        if (Instance is not { _currentScreen: { } current } manager) return;
        current.Show(false);
        manager._currentScreen = null;
    }

    public static ScreenType GetCurrentActiveScreen() => Instance?._currentScreen?.ScreenType ?? ScreenType.eNone;

    public static QZAbstractGameScreen? GetScreen(ScreenType screen) => Instance?.mAllScreens.Find(panel => panel.ScreenType == screen);

    void Switch(ScreenType newScreen, bool force, Action<QZAbstractGameScreen> show)
    {
        if (!force && _currentScreen?.ScreenType == newScreen) return;
        if (_currentScreen != null) _previousScreen = _currentScreen;
        _previousScreen?.Show(false);
        _currentScreen = GetScreen(newScreen);
        if (_currentScreen != null) show(_currentScreen);
    }

    /// <summary>Whoever waited for a room waits no longer. In a match or lobby its own screens say more.</summary>
    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is not DisconnectedEvent lost) return;
        UIManager.Instance.PopLoadingScreen();
        var message = CoreEvent.DisconnectionReasonLocalizedMsg(lost.Reason);
        switch (lost.Reason)
        {
            case DisconnectionReason.CONNECTION_FAILED or DisconnectionReason.CONNECTION_TIMED_OUT:
                QZPopUpManager.Instance?.HideCurrentActivePopUp(false);
                if (Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName) Run(TellUnlessAccountIsWhy());
                break;
            case DisconnectionReason.APP_UPDATE_NEEDED:
                QZPopUpManager.Instance?.HideCurrentActivePopUp();
                QZUpdateMaintenanceManager.Instance.ShowUpdateAvailable(message, "", isForceUpdate: true);
                break;
            case DisconnectionReason.GAME_NO_LONGER_EXISTS when !ExplainsItself():
                QZPopUpManager.Instance?.HideCurrentActivePopUp(false);
                QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(message);
                break;
            case DisconnectionReason.USER_REQUESTED_LEAVE when lost.ErrorCode != 0 && Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName && !ExplainsItself():
                Tell(CoreEvent.ErrorCodeLocalizedMsg(lost.ErrorCode));
                break;
        }
        UIManager.Instance.CloseScreen(ScreenId.TDMSquadRevealScreenId, false);
    }

    /// <summary>Where a room's code is typed, the answer stands beside it.</summary>
    static bool ExplainsItself() => UIManager.Instance.GetScreen(ScreenId.PartyPopupId) is not null || UIManager.Instance.GetScreen(ScreenId.RoomCodeEntryScreenId) is not null;

    /// <summary>A session that was taken over is refused by the rooms a moment before its own popup comes.</summary>
    static IEnumerator TellUnlessAccountIsWhy()
    {
        yield return Wait.AppSeconds(kAccountFirst);
        if (!PlayerAccountErrorPopupManager.isErrorPopUpShowing) Tell(QZ_UI_Screen_Strings.CONNECTION_FAILED);
    }

    static void Tell(string message) => QZPopUpManager.Instance?.ShowDefaultAlertDialog(message, onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.OK);
}
