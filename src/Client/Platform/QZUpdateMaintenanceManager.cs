using Protocol;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Asks now and then whether this version may still play and whether the server is being worked on, and says so.</summary>
public sealed class QZUpdateMaintenanceManager : PollRequestSubscriberComponent
{
    const string FORCE_UPDATE_SCREEN_ID = "FORCE_UPDATE", MAINTENANCE_SCREEN_ID = "MAINTENANCE";
    const string kAddress = "url_and";

    static QZUpdateMaintenanceManager? sInstance;
    string mOfferedVersion = "";

    public static QZUpdateMaintenanceManager Instance =>
        sInstance.IsAlive() ? sInstance : sInstance = new Node(nameof(QZUpdateMaintenanceManager)) { Lasts = true }.Add<QZUpdateMaintenanceManager>();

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

    public override async Task<bool> SendRequest()
    {
        await CheckStatus();
        return true;
    }

    public async Task CheckStatus()
    {
        if (await CheckUpdateViaOstraSDK() is not { updateType: VLUpdateType.FORCED }) await CheckMaintenanceViaOstraSDK();
    }

    /// <summary>Null: this version is new enough, or nobody can tell.</summary>
    public async Task<VLUpdateInfo?> CheckUpdateViaOstraSDK()
    {
        var update = await VLSDKManager.Instance.CheckUpdate(VLSDKManager.PlayerId, TarselBuildInfo.CurrentVersionStr);
        if (update is null) ClosePopup(FORCE_UPDATE_SCREEN_ID);
        else if (update.updateType == VLUpdateType.FORCED || mOfferedVersion != update.minVersion)
        {
            // what may wait is offered once, not every minute
            mOfferedVersion = update.minVersion;
            ShowUpdateAvailable(update.message, update.dataAsJson, update.updateType == VLUpdateType.FORCED);
        }
        return update;
    }

    public async Task<VLMaintenanceInfo?> CheckMaintenanceViaOstraSDK()
    {
        var work = (await VLSDKManager.Instance.CheckMaintenance(VLSDKManager.PlayerId))?.FirstOrDefault();
        if (work is null) ClosePopup(MAINTENANCE_SCREEN_ID);
        else ShowMaintenance(work.message, work.quitGame);
        return work;
    }

    /// <summary>A forced one can't be closed: the way on is the new version.</summary>
    public void ShowUpdateAvailable(string msg, string dataAsJson, bool isForceUpdate)
    {
        string? address = Json.ReadObject(dataAsJson)?.GetValueOrDefault(kAddress) as string;
        bool isKnown = address?.StartsWith("http", StringComparison.Ordinal) == true;
        Show(new DefaultAlertInfo
        {
            message = ScriptLocalization.Get(msg),
            posBtnText = isKnown ? UPDATE : isForceUpdate ? QUIT : OK,
            onClickOfPosBtn = () =>
            {
                if (isKnown) Web.Open(address!);
                else if (isForceUpdate) App.Quit();
            },
            allowCloseOnBtnTap = !isForceUpdate,
            showCloseBtn = !isForceUpdate,
            uniqueIdForScreen = FORCE_UPDATE_SCREEN_ID,
        });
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

    public void ClosePopup(string popId)
    {
        if (UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is { } alert && alert.UniqueIdOfScreen == popId)
            UIManager.Instance.CloseScreenById(ScreenId.DefaultAlertDialogId.name);
    }

    static void Show(DefaultAlertInfo info)
    {
        info.canCloseViaBackButton = false;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(info);
    }

    void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester) => CheckStatus().Forget();
}
