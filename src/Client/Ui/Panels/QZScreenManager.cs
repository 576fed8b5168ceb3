using System.Collections;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Tarsel.Core;

namespace Client;

/// <summary>Shows panels outside the screen stack, one at a time. Also tells players why a room refused them or the connection was lost.</summary>
public sealed class QZScreenManager : Component
{
    const float kAccountPopupDelay = 0.7f, kHomeCheckInterval = 1;
    const int kMaxNameLength = 24;

    static QZScreenManager? _instance;

    [Field] List<QZAbstractGameScreen> mAllScreens = [];
    QZAbstractGameScreen? _currentScreen, _previousScreen;

    public static QZScreenManager? Instance => _instance.IsAlive() ? _instance : null;

    public static ScreenType CurrentScreenType => GetCurrentActiveScreen();

    static bool IsInMenus => Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;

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
        ShowScreen(ScreenType.eLoadingScreen, isForecFullyShown: false);
    }

    protected override void OnEnabled()
    {
        GameManager.GetInstance().RaiseEvent += OnGameEvent;
        GameActionManager.SDKActions.OnReferralAccepted += OnReferralAccepted;
    }

    protected override void OnDisabled()
    {
        GameManager.GetInstance().RaiseEvent -= OnGameEvent;
        GameActionManager.SDKActions.OnReferralAccepted -= OnReferralAccepted;
    }

    public static void ShowScreen(ScreenType newScreen, bool isForecFullyShown) =>
        Instance?.Switch(newScreen, isForecFullyShown, panel => panel.Show(shouldShow: true));

    public static void ShowScreen(ScreenType newScreen, ScreenInputData screenInputData, bool isForecFullyShown) =>
        Instance?.Switch(newScreen, isForecFullyShown, panel => panel.Show(shouldShow: true, screenInputData));

    /// <summary>Shows the given panel or, if that is <see cref="ScreenType.eNone"/>, the one that was open before the current one.</summary>
    /// <param name="isEditMode">Has no effect.</param>
    public static void GoToPreviousScreen(ScreenType fallbackScreenType, bool isEditMode = false)
    {
        if (fallbackScreenType != ScreenType.eNone) ShowScreen(fallbackScreenType, isForecFullyShown: false);
        else if (Instance?._previousScreen is { } previous) ShowScreen(previous.ScreenType, isForecFullyShown: false);
    }

    public static void HideCurrentScreen()
    {
        if (Instance is not { _currentScreen: { } current } manager) return;
        current.Show(shouldShow: false);
        manager._currentScreen = null;
    }

    public static ScreenType GetCurrentActiveScreen() => Instance?._currentScreen?.ScreenType ?? ScreenType.eNone;

    public static QZAbstractGameScreen? GetScreen(ScreenType screen) => Instance?.mAllScreens.Find(panel => panel.ScreenType == screen);

    void Switch(ScreenType newScreen, bool force, Action<QZAbstractGameScreen> show)
    {
        if (!force && _currentScreen?.ScreenType == newScreen) return;
        if (_currentScreen != null)
        {
            _previousScreen = _currentScreen;
            _previousScreen.Show(shouldShow: false);
        }
        _currentScreen = GetScreen(newScreen);
        if (_currentScreen != null) show(_currentScreen);
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is JoinRefusedEvent refused) OnJoinRefused(refused);
        else if (gameEvent is DisconnectedEvent lost) OnDisconnected(lost);
    }

    static void OnJoinRefused(JoinRefusedEvent refused)
    {
        UIManager.Instance.PopLoadingScreen();
        RoomCode.SetJoinedViaCodeFlag(false);
        QZPopUpManager.Instance?.ShowNotice(CoreEvent.ErrorCodeLocalizedMsg(refused.ErrorCode));
    }

    /// <summary>Closes the loading screen after a failed join or a lost connection, and tells the player why unless another screen does.</summary>
    void OnDisconnected(DisconnectedEvent lost)
    {
        UIManager.Instance.PopLoadingScreen();
        var message = CoreEvent.DisconnectionReasonLocalizedMsg(lost.Reason);
        switch (lost.Reason)
        {
            case DisconnectionReason.CONNECTION_FAILED or DisconnectionReason.CONNECTION_TIMED_OUT:
                // The popup with items that the player has received after a match stays open.
                if (!QZPopUpManager.IsPurchaseOverResults) QZPopUpManager.Instance?.HideCurrentActivePopUp(hideStore: false);
                if (IsInMenus && !IsCodeScreenOpen()) Run(ReportFailedConnection());
                break;
            case DisconnectionReason.APP_UPDATE_NEEDED:
                QZPopUpManager.Instance?.HideCurrentActivePopUp();
                QZUpdateMaintenanceManager.Instance.ShowUpdateRequired().Forget();
                break;
            case DisconnectionReason.GAME_NO_LONGER_EXISTS when !IsCodeScreenOpen():
                QZPopUpManager.Instance?.HideCurrentActivePopUp(hideStore: false);
                if (IsInMenus) QZPopUpManager.Instance?.ShowNotice(message);
                else QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(message);
                break;
            // Refused players leave with the same reason as those who leave on purpose. Only the error code tells them apart.
            case DisconnectionReason.USER_REQUESTED_LEAVE when lost.ErrorCode != ErrorCode.NONE:
                ReportRefusal(lost.ErrorCode);
                break;
        }
        if (MatchFamilies.Current?.RevealScreen is { } reveal) UIManager.Instance.CloseScreen(reveal, playAnimation: false);
    }

    /// <summary>
    /// Tells the player why a room has refused them. Outside the menus, only a refused rejoin or next match is reported, with an alert that leads home.
    /// </summary>
    static void ReportRefusal(ErrorCode why)
    {
        var message = CoreEvent.ErrorCodeLocalizedMsg(why);
        if (IsInMenus)
        {
            // Screens for room codes show the reason themselves.
            if (!IsCodeScreenOpen()) QZPopUpManager.Instance?.ShowNotice(message);
            return;
        }
        bool isRejoinRefused = UIManager.Instance.IsOpen(ScreenId.RejoinAlertScreenId);
        bool isNextMatchRefused = why is ErrorCode.NOT_ENOUGH_GOLD or ErrorCode.EVENT_CLOSED;
        if (isRejoinRefused || isNextMatchRefused) QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(message);
    }

    /// <summary>Whether a screen for room codes is open. Such a screen itself tells the player why they couldn't join the room.</summary>
    static bool IsCodeScreenOpen() => UIManager.Instance.IsOpen(ScreenId.PartyPopupId) || UIManager.Instance.IsOpen(ScreenId.RoomCodeEntryScreenId);

    /// <summary>Reports a failed connection, unless the account popup appears first, as it does if another device has taken over the session.</summary>
    static IEnumerator ReportFailedConnection()
    {
        yield return Wait.AppSeconds(kAccountPopupDelay);
        if (!PlayerAccountErrorPopupManager.isErrorPopUpShowing) QZPopUpManager.Instance?.ShowNotice(QZ_UI_Screen_Strings.CONNECTION_FAILED);
    }

    void OnReferralAccepted(VLDeeplinkData deeplinkData) => Run(ThankWhenHome(deeplinkData));

    static IEnumerator ThankWhenHome(VLDeeplinkData link)
    {
        if (string.IsNullOrEmpty(link.SenderName)) yield break;
        while (!VLSDKManager.IsPlayerLoggedIn || CurrentScreenType == ScreenType.eLoadingScreen || !IsHomeOnTop())
            yield return Wait.AppSeconds(kHomeCheckInterval);
        string senderName = Label.Escape(QZ_UtilityClass.GetShortenedString(link.SenderName, kMaxNameLength));
        string? reward = GameSettingsManager.ConfigDetails.FriendReferralSetting?.GetRewardMessage();
        QZPopUpManager.Instance?.ShowCharacterAlert(AlertViewArgs.GetDefaultAlertViewArgs() with
        {
            message = Util.GetFormattedLocalisedString(QZ_UI_Screen_Strings.REFERRAL_ACCEPTED_FORMAT_MSG, senderName, reward),
            posBtnTxt = QZ_UI_Screen_Strings.AWESOME,
            onPosBtnClicked = () => DeeplinkManager.ProcessDeeplinkData(link),
            avatar = link.SenderAvatar is { Count: > 0 } look ? Avatar.FromDictionary(look) : null,
            animState = "wave_hand",
        });
    }

    static bool IsHomeOnTop() => UIManager.Instance.GetTopScreen()?.id is { } top && (top == ScreenId.MainEntryScreenId || top == ScreenId.HomeScreenId);
}
