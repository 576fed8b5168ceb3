using Protocol;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Regularly checks whether this version is outdated and whether the server is under maintenance, and shows an alert if so.</summary>
public sealed class QZUpdateMaintenanceManager : PollRequestSubscriberComponent
{
    const string FORCE_UPDATE_SCREEN_ID = QZ_DefaultAlertDialog.kForceUpdate, MAINTENANCE_SCREEN_ID = "MAINTENANCE";
    const string kPageKey = "url_and";

    static QZUpdateMaintenanceManager? sInstance;

    /// <summary>An optional update that is still to be shown on the home screen; null if there is none.</summary>
    VLUpdateInfo? mOptionalUpdate;

    /// <summary>Version of the update that was shown last, so that an optional update isn't shown again at every check.</summary>
    string mShownVersion = "";

    public static QZUpdateMaintenanceManager Instance => sInstance = Singletons.FindOrMake(sInstance, lasts: true);

    public override bool IsRequestInProgress => false;
    public override float PollRateInSeconds => 60;

    protected override void OnCreated()
    {
        PollRequestManager.GetInstance().Register(this);
        GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;
    }

    protected override void OnDestroyed()
    {
        GameActionManager.SDKActions.OnPlayerLoggedIn -= OnPlayerLoggedIn;
        base.OnDestroyed();
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused) CheckStatus().Forget();
    }

    protected override void OnFrame()
    {
        if (mOptionalUpdate is { } update && HomeGreetings.AreAllShown) ShowUpdate(update);
    }

    public override async Task<bool> SendRequest()
    {
        await CheckStatus();
        return true;
    }

    /// <summary>Checks for an update and, unless one is forced, for maintenance. If both were shown, their alerts would replace each other.</summary>
    public async Task CheckStatus()
    {
        var update = await CheckUpdateViaOstraSDK();
        if (update is not { updateType: VLUpdateType.FORCED }) await CheckMaintenanceViaOstraSDK();
    }

    /// <summary>Checks for an update, and shows or closes the alert about it. Returns null if there is none, or if the server doesn't respond.</summary>
    public async Task<VLUpdateInfo?> CheckUpdateViaOstraSDK()
    {
        var update = await FetchUpdate();
        mOptionalUpdate = null;
        if (update is null) ClosePopup(FORCE_UPDATE_SCREEN_ID);
        // An alert that is already open is always replaced, since it may present this update as forced although it is optional.
        else if (update.updateType == VLUpdateType.FORCED || QZ_DefaultAlertDialog.IsOpen(FORCE_UPDATE_SCREEN_ID)) ShowUpdate(update);
        else if (update.minVersion != mShownVersion) mOptionalUpdate = update;
        return update;
    }

    /// <summary>Called when the realtime server refuses this version of the client. Shows the backend's message about the update, or a general one.</summary>
    public async Task ShowUpdateRequired()
    {
        if (await FetchUpdate() is { } update) ShowUpdate(update);
        else ShowUpdateAvailable("UPDATE_NEEDED", dataAsJson: "", isForceUpdate: true);
    }

    static Task<VLUpdateInfo?> FetchUpdate() => VLSDKManager.Instance.CheckUpdate(VLSDKManager.PlayerId, TarselBuildInfo.CurrentVersionStr);

    void ShowUpdate(VLUpdateInfo update)
    {
        mShownVersion = update.minVersion;
        mOptionalUpdate = null;
        ShowUpdateAvailable(update.message, update.dataAsJson, isForceUpdate: update.updateType == VLUpdateType.FORCED);
    }

    public async Task<VLMaintenanceInfo?> CheckMaintenanceViaOstraSDK()
    {
        var maintenance = (await VLSDKManager.Instance.CheckMaintenance(VLSDKManager.PlayerId))?.FirstOrDefault();
        if (maintenance is null) ClosePopup(MAINTENANCE_SCREEN_ID);
        else ShowMaintenance(maintenance.message, maintenance.quitGame);
        return maintenance;
    }

    /// <summary>Shows that there is an update. Without a web page for it, the button quits the game, or closes the alert if the update isn't forced.</summary>
    public void ShowUpdateAvailable(string msg, string dataAsJson, bool isForceUpdate)
    {
        var address = Json.ReadObject(dataAsJson)?.GetValueOrDefault(kPageKey) as string;
        if (Uri.TryCreate(address, UriKind.Absolute, out var page) && page.Scheme is "http" or "https")
            ShowUpdateAlert(msg, isForceUpdate, UPDATE, () => TarselNativeAlertUtils.ShowWebView(page.AbsoluteUri));
        else if (isForceUpdate) ShowUpdateAlert(msg, isForceUpdate: true, QUIT, App.Quit);
        // A button without an action would be hidden.
        else ShowUpdateAlert(msg, isForceUpdate: false, OK, () => { });
    }

    /// <summary>Shows that the server is under maintenance. The player can't close the alert.</summary>
    /// <param name="shouldQuitGame">True for a button that quits the game. Otherwise the alert has no button, since those without an action are hidden.</param>
    public void ShowMaintenance(string msg, bool shouldQuitGame) => Show(new DefaultAlertInfo
    {
        message = ScriptLocalization.Get(msg),
        posBtnText = OK,
        onClickOfPosBtn = shouldQuitGame ? App.Quit : null,
        allowCloseOnBtnTap = false,
        uniqueIdForScreen = MAINTENANCE_SCREEN_ID,
    });

    public void ClosePopup(string popId) => QZ_DefaultAlertDialog.Close(popId);

    /// <summary>Shows the alert for an update. The player can't close the alert of a forced update.</summary>
    static void ShowUpdateAlert(string msg, bool isForceUpdate, string buttonText, Action updateButtonTapAction) => Show(new DefaultAlertInfo
    {
        message = ScriptLocalization.Get(msg),
        posBtnText = buttonText,
        onClickOfPosBtn = updateButtonTapAction,
        allowCloseOnBtnTap = !isForceUpdate,
        showCloseBtn = !isForceUpdate,
        uniqueIdForScreen = FORCE_UPDATE_SCREEN_ID,
    });

    static void Show(DefaultAlertInfo info)
    {
        // The server reports a ban or a lost session only once, so that alert isn't replaced here.
        if (PlayerAccountErrorPopupManager.isErrorPopUpShowing) return;
        info.canCloseViaBackButton = false;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(info);
    }

    void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester) => CheckStatus().Forget();
}
