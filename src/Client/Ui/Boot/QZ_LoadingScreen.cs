using System.Collections;
using Api;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The loading screen at the start of the game: signs the player in, shows the progress and opens the first screen.</summary>
public sealed class QZ_LoadingScreen : QZAbstractGameScreen
{
    const float kSignedInProgress = 0.9f, kStartProgress = 0.1f, kStartTime = 0.1f, kFillTime = 0.5f, kPause = 1;
    const float kMaintenanceCheckInterval = 20;

    /// <summary>Key in the data of the home or entry screen. If its value is true, the loading screen opens instead.</summary>
    public const string kTakesOver = "showLoading";

    [Field] Label mLoadingText = null!;
    [Field] Image? mBg;
    [Field] Slider? m_progressBar;
    [Field] Label? mPercent;
    [Field] Label? mTip;
    bool mWasShown;

    /// <summary>True while the game must not open: during the check for updates and maintenance, and for good if an update is required.</summary>
    bool isCheckingStatus;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>
    /// If the menu's data contains <see cref="kTakesOver"/>, replaces the menu by the loading screen, which signs the player in again. Returns whether it did.
    /// </summary>
    public static bool TryTakeOver(PopUp.Id screen, PopUp.Data data)
    {
        if (!data.TryGet(kTakesOver, out object? loading) || loading is not true) return false;
        UIManager.Instance.QueuePopTo(screen, include: true);
        QZScreenManager.ShowScreen(ScreenType.eLoadingScreen, isForecFullyShown: true);
        return true;
    }

    protected override void OnEnabled()
    {
        mLoadingText.Text = LOADING + "...";
        mTip?.Term = LoadingTexts.NextAtStart();
        ResetProgressSlider();
        // The first time, OnFirstFrame calls InitSDK.
        if (mWasShown) InitSDK();
    }

    protected override void OnFirstFrame()
    {
        mWasShown = true;
        InitSDK();
    }

    /// <summary>Begins to sign the player in.</summary>
    public void InitSDK()
    {
        StopRoutines();
        Run(StartUp());
    }

    IEnumerator StartUp()
    {
        LoadBG();
        FillProgressSlider(kStartProgress, kStartTime);
        // Must come before the sign-in. Both fail if the disk is full, but only this one tells the player why.
        AssetDLCManager.Initialize();
        yield return Wait.AppSeconds(kPause);
        yield return Wait.Until(() => AssetDLCManager.IsInitialized);
        yield return ServerAddress.Ready;
        Game.Init(OnInitCallback, OnInitProgress);
    }

    /// <param name="progressDelta">Progress of the whole sign-in so far, from 0 to 1.</param>
    public void OnInitProgress(float progressDelta) => FillProgressSlider(Math.Clamp(progressDelta * kSignedInProgress, 0, kSignedInProgress), kFillTime);

    public void FillProgressSlider(float progressAmt, float duration, Action? callback = null)
    {
        if (m_progressBar == null) return;
        m_progressBar.SlideTo(progressAmt, duration).InAppTime().OnStep(ShowPercent).OnEnd(() =>
        {
            ShowPercent();
            callback?.Invoke();
        });
    }

    public void ResetProgressSlider()
    {
        m_progressBar?.SetSilently(0);
        ShowPercent();
    }

    void ShowPercent()
    {
        if (mPercent != null) mPercent.Text = $"{MathF.Round((m_progressBar?.Value ?? 0) * 100)}%";
    }

    public void LoadBG()
    {
        if (mBg != null) mBg.Node.Active = GameSettingsManager.ConfigDetails.ShowSplashDefault;
    }

    public void OnInitCallback(VLAPIResponse<VLPlayerProfile> response)
    {
        if (!response.IsSuccess) OnInitFailed(response);
        // A player who is joining a room through a link goes there instead.
        else if (!Game.deeplinkHandler.IsLoadingDeeplink()) Run(OpenGame());
    }

    public void GoToFriends()
    {
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.FriendsScreenId) { shouldLeaveGameLobby = true });
    }

    void OnInitFailed(VLAPIResponse<VLPlayerProfile> response)
    {
        var status = response.Status;
        bool canRetry = status is ErrorCode.PlayerCreatesessionSessionMismatch or ErrorCode.PlayerRegisterprofileSessionMismatch or ErrorCode.InvalidPlayer
            or ErrorCode.PlayerDeleterequestRegistered;
        Action<bool>? retry = canRetry ? StartAgain : null;
        if (VLSessionErrorListener.GetInstance()?.GetSessionErrorPopupDetails(status, retry) is { } details)
            PlayerAccountErrorPopupManager.ShowErrorPopup(details, details.ShowClose);
        else ShowGenericErrorPopup(response.StatusMessage);
    }

    void StartAgain(bool isWanted)
    {
        if (!isWanted) return;
        PlayerAccountErrorPopupManager.Close();
        InitSDK();
    }

    IEnumerator OpenGame()
    {
        AvatarManager.Instance.DownloadAssets().Forget();
        PetAvatarManager.Instance.DownloadAssets().Forget();
        IconManager.Instance.DownloadAssets().Forget();
        var check = CheckStatus();
        check.Forget();
        // If the check itself fails, the game opens all the same.
        yield return Wait.Until(() => !isCheckingStatus || check.IsFaulted);
        yield return Wait.AppSeconds(kPause);
        FillProgressSlider(1, kFillTime);
        yield return Wait.AppSeconds(kPause);
        // Waits until the player has closed the campaign. While it is open, further calls do nothing.
        while (Game.HasCampaignDataToProcess())
        {
            Game.ProcessCampaignData(callback: null);
            yield return null;
        }
        if (Game.deeplinkHandler.IsLoadingDeeplink()) yield break;
        VLSDKManager.Instance.FetchAnnouncement(PrefetchImages);
        QZScreenManager.HideCurrentScreen();
        ShowFirstScreen();
    }

    /// <summary>Downloads the images of the announcement, so that they are there when it opens.</summary>
    static void PrefetchImages(VLAPIResponse<AnnouncementDetail> response)
    {
        if (response is not { IsSuccess: true, Response: { } news }) return;
        DownloablePicView.Prefetch(news.BgUrl);
        DownloablePicView.Prefetch(news.IconUrl);
    }

    /// <summary>Blocks the start for good if an update is required, and during maintenance until it is over. An unreachable server blocks nothing.</summary>
    async Task CheckStatus()
    {
        isCheckingStatus = true;
        var status = QZUpdateMaintenanceManager.Instance;
        bool mustUpdate = await status.CheckUpdateViaOstraSDK() is { updateType: VLUpdateType.FORCED };
        // isCheckingStatus stays true, so the game never opens.
        if (mustUpdate) return;
        while (await status.CheckMaintenanceViaOstraSDK() is not null) await Clock.Delay(kMaintenanceCheckInterval);
        isCheckingStatus = false;
    }

    /// <summary>Opens the home screen or, for a new player, the tutorial. May ask for the player's age first.</summary>
    static void ShowFirstScreen()
    {
        var settings = GameSettingsManager.ConfigDetails;
        // A player who brings their account to another computer needs no tutorial there.
        if (!Game.IsFirstMatch()) Game.ProfileManager.IsFirstTimeTutorialShowed = true;
        // A player who has a crate to unlock isn't new either.
        bool isNew = !Game.ProfileManager.IsFirstTimeTutorialShowed && !Game.CanCrateFTUEPlay(checkCrate: true)
            && Game.configData?.IsTutorialEnabled() == true;
        bool startsTutorial = isNew && settings.NewUserFTUE;
        Action next = startsTutorial ? StartTutorial : ShowHome;
        bool mustAskForAge = settings.AgeFTUE && (isNew || !Game.HasPlayerAge());
        if (mustAskForAge) AgeSelectionPopup.Open(next);
        else next();
    }

    static void ShowHome() => UIManager.Instance.QueuePush(ScreenId.HomeScreenId);

    static void StartTutorial()
    {
        Game.ProfileManager.IsFirstTimeTutorialShowed = true;
        Game.QuorrelTutorialScene(isTryHero: false, isRumble: false);
    }

    void ShowGenericErrorPopup(string message)
    {
        if (message == "") message = ErrorMessages.GENERIC_ERROR_MESSAGE;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(message,
            onClickOfPosBtn: App.Quit, posBtnText: QUIT, onClickOfNegBtn: Retry, negBtnText: RETRY, allowCloseOnBtnTap: false);
    }

    /// <summary>Signs the player in here, even if another device holds their session. Then starts up again, which reports any error.</summary>
    void Retry() => VLSessionManager.GetInstance().ReconnectWithNewDevice(isForce: true, _ =>
    {
        UIManager.Instance.CloseTopScreenWithId(ScreenId.DefaultAlertDialogId);
        InitSDK();
    });
}
