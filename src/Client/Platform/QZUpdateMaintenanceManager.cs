using Protocol;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Asks now and then whether this version may still play and whether the server is being worked on, and says so.</summary>
public sealed class QZUpdateMaintenanceManager : PollRequestSubscriberComponent
{
    const string FORCE_UPDATE_SCREEN_ID = QZ_DefaultAlertDialog.kForceUpdate, MAINTENANCE_SCREEN_ID = "MAINTENANCE";
    const string kAddress = "url_and";

    static QZUpdateMaintenanceManager? sInstance;

    /// <summary>An update that can wait, until the player has been told.</summary>
    VLUpdateInfo? mNews;

    /// <summary>The version of which he was told last: once a start is enough.</summary>
    string mTold = "";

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
        if (mNews is { } update && HomeGreetings.AreOver) Tell(update);
    }

    public override async Task<bool> SendRequest()
    {
        await CheckStatus();
        return true;
    }

    /// <summary>Both share one alert, and the end of a maintenance would take a forced update away with it.</summary>
    public async Task CheckStatus()
    {
        if (await CheckUpdateViaOstraSDK() is not { updateType: VLUpdateType.FORCED }) await CheckMaintenanceViaOstraSDK();
    }

    /// <summary>Null: this version is new enough, or nobody can tell. One that can wait is told at home.</summary>
    public async Task<VLUpdateInfo?> CheckUpdateViaOstraSDK()
    {
        var update = await FetchUpdate();
        mNews = null;
        if (update is null) ClosePopup(FORCE_UPDATE_SCREEN_ID);
        else if (update.updateType == VLUpdateType.FORCED || QZ_DefaultAlertDialog.IsOpen(FORCE_UPDATE_SCREEN_ID)) Tell(update);
        else if (update.minVersion != mTold) mNews = update;
        return update;
    }

    /// <summary>The rooms no longer take this version: shows what the server says about the new one, or only that.</summary>
    public async Task TellOutdated()
    {
        if (await FetchUpdate() is { } update) Tell(update);
        else ShowUpdateAvailable("UPDATE_NEEDED", "", isForceUpdate: true);
    }

    static Task<VLUpdateInfo?> FetchUpdate() => VLSDKManager.Instance.CheckUpdate(VLSDKManager.PlayerId, TarselBuildInfo.CurrentVersionStr);

    void Tell(VLUpdateInfo update)
    {
        (mTold, mNews) = (update.minVersion, null);
        ShowUpdateAvailable(update.message, update.dataAsJson, update.updateType == VLUpdateType.FORCED);
    }

    public async Task<VLMaintenanceInfo?> CheckMaintenanceViaOstraSDK()
    {
        var work = (await VLSDKManager.Instance.CheckMaintenance(VLSDKManager.PlayerId))?.FirstOrDefault();
        if (work is null) ClosePopup(MAINTENANCE_SCREEN_ID);
        else ShowMaintenance(work.message, work.quitGame);
        return work;
    }

    /// <summary>Without a page on the web to get it from, the button promises none.</summary>
    public void ShowUpdateAvailable(string msg, string dataAsJson, bool isForceUpdate)
    {
        if (Uri.TryCreate(Json.ReadObject(dataAsJson)?.GetValueOrDefault(kAddress) as string,
            UriKind.Absolute, out var page) && page.Scheme is "http" or "https")
            ShowUpdateAlert(msg, isForceUpdate, UPDATE, () => TarselNativeAlertUtils.ShowWebView(page.AbsoluteUri));
        else if (isForceUpdate) ShowUpdateAlert(msg, true, QUIT, App.Quit);
        else ShowUpdateAlert(msg, false, OK, () => { });
    }

    /// <summary>It goes when the work is done, or with the game.</summary>
    public void ShowMaintenance(string msg, bool shouldQuitGame) => Show(new DefaultAlertInfo
    {
        message = ScriptLocalization.Get(msg),
        posBtnText = OK,
        onClickOfPosBtn = shouldQuitGame ? App.Quit : null,
        allowCloseOnBtnTap = false,
        uniqueIdForScreen = MAINTENANCE_SCREEN_ID,
    });

    public void ClosePopup(string popId) => QZ_DefaultAlertDialog.Close(popId);

    /// <summary>A forced one can't be closed: the way on is the new version.</summary>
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
        // A ban or a lost session is asked only once, so nothing may take its place.
        if (PlayerAccountErrorPopupManager.isErrorPopUpShowing) return;
        info.canCloseViaBackButton = false;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(info);
    }

    void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester) => CheckStatus().Forget();
}
