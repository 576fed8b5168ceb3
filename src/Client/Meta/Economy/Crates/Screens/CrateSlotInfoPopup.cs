using Client;
using QZ_MiniTasks;

namespace Quorrels.UI;

/// <summary>Shows what is in a crate and the ways to open it: wait, watch ads, or pay with keys or gems.</summary>
public sealed class CrateSlotInfoPopup : PopUp
{
    /// <summary>Seconds until the button with the price appears, so that a second tap on START doesn't hit it.</summary>
    const float kPriceDelay = 0.75f;
    const int kGemUnlockStep = (int)CrateTutorialSteps.CrateGemUnlockHint, kTitleSize = 50, kReminderTitleSize = 38;

    [Field] CreateUIScript crateImage = null!;
    [Field] Label title = null!;
    [Field] Label crateCards = null!;
    [Field] Label crateCoins = null!;
    [Field] CustomButtonView startUnlockButton = null!;
    [Field] PurchaseButtonView unlockNowButton = null!;
    [Field] PurchaseButtonView openWithResourceButton = null!;
    [Field] CustomButtonView crateKeyUnlockButton = null!;
    [Field] CustomButtonView skipAdsButton = null!;
    [Field] Label adSpeedUpTime = null!;
    [Field] Node unlockProgressRoot = null!;
    [Field] Label crateUnlockTimer = null!;
    [Field] Button closeBtn = null!;
    [Field] CustomButtonView m_infoBtn = null!;
    [Field] DropChances m_infoPanel = null!;
    [Field] PurchaseScript purchase = null!;

    IBattleCaseSlot _crate = null!;
    Action<IBattleCaseSlot>? callback;
    Action? _closedCallback;
    string? via;

    /// <summary>Number of seconds that the countdown shows until the crate can be opened; null to update the countdown in the next frame.</summary>
    long? mShownTime;
    bool _isReminder, _isClosing, _isPurchasing;

    static GameManager Game => GameManager.GetInstance();
    static CrateManager Crates => Game.CrateManager!;
    static CrateTutorial? Tutorial => CrateTutorial.Instance;

    /// <param name="onActed">Called when the player has started to unlock the crate or shortened its wait, and when the crate is ready.</param>
    /// <param name="reminds">True to remind the player of a forgotten crate.</param>
    public static void Open(IBattleCaseSlot crate, Action<IBattleCaseSlot> onActed, bool reminds = false, Action? onClosed = null) =>
        UIManager.Instance.QueuePush(ScreenId.CrateSlotInfoPopup, new()
        {
            ["data"] = crate,
            ["callback"] = onActed,
            ["via"] = UIManager.Instance.GetTopScreen()?.id.name ?? "",
            ["reminder"] = reminds,
            ["closedCallback"] = onClosed,
        });

    public override void OnSetup()
    {
        closeBtn.Tapped += Close;
        m_infoBtn.Init(text: "", AudioClipHandler.ClickDefault, m_infoPanel.Toggle);
        startUnlockButton.Init(text: "", AudioClipHandler.ClickDefault, OnStartTapped);
        crateKeyUnlockButton.Init(text: "", AudioClipHandler.ClickDefault, () => TryStart(OpenWithKeys));
        skipAdsButton.Init(text: "", AudioClipHandler.ClickDefault, () => TryStart(WatchAd));
        unlockNowButton.Init(text: "", AudioClipHandler.ClickDefault, OpenWithGems);
        openWithResourceButton.Init(text: "", AudioClipHandler.ClickDefault, OpenWithGems);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("reminder", out _isReminder);
        data.TryGet("closedCallback", out _closedCallback);
        data.TryGet("callback", out callback);
        data.TryGet("via", out via);
        Init(data.Get<IBattleCaseSlot>("data")!);
    }

    public override void OnPop() => PopFinished();

    public void Init(IBattleCaseSlot crate)
    {
        _crate = crate;
        crateImage.SetCrateUI(crate.Data?.Image ?? "");
        bool reminds = _isReminder && !crate.IsUnlockInProgress;
        title.Text = reminds ? ScriptLocalization.Get("Oops! You forgot to unlock a crate!") : ScriptLocalization.Get(crate.Data?.Name).ToUpperInvariant();
        title.Size = reminds ? kReminderTitleSize : kTitleSize;
        crateCards.Text = $"x{crate.Data?.CardCount ?? 0}";
        crateCoins.Text = $"x{crate.CustomData?.GetValueOrDefault("gold") ?? 0}";
        m_infoPanel.Fill(crate.Data);
        ShowActions();
        ContinueTutorial();
    }

    public void Close()
    {
        if (_isClosing) return;
        _isClosing = true;
        UIManager.Instance.CloseScreenById(id.name);
        if (Tutorial?.IsTutorialPlaying() == true) Tutorial.Reset(checkForNextStep: true);
        _closedCallback?.Invoke();
    }

    protected override void OnEnabled() => BattleCaseSlotEvents.OnBattleCaseSlotReady += OnSlotReady;

    protected override void OnDisabled() => BattleCaseSlotEvents.OnBattleCaseSlotReady -= OnSlotReady;

    protected override void OnFrame()
    {
        // During the tutorial the popup can't be closed while the crate can be opened for free.
        bool isOpeningTaught = Tutorial?.IsTutorialPlaying() == true && Game.ProfileManager.CrateFTUECount == kGemUnlockStep;
        bool mustOpen = isOpeningTaught && _crate.OpensForFree && unlockNowButton.Node.Active;
        closeBtn.Node.Active = !mustOpen;
        bool wasCountingDown = mShownTime > 0;
        // New player data in the last second removes the slot's timer, which then can't report that the crate is ready.
        if (wasCountingDown && _crate.CanClaim) OnSlotReady(_crate);
        if (_crate is { IsUnlockInProgress: true } && _crate.TimeRemaining != mShownTime) ShowTimeLeft(_crate.TimeRemaining);
    }

    void ShowTimeLeft(long seconds)
    {
        mShownTime = seconds;
        crateUnlockTimer.Text = Util.GetTimeDurationString(TimeSpan.FromSeconds(seconds), requiredSectionCount: 3);
        // The price falls with the remaining time.
        ShowPrice(unlockNowButton, "OPEN");
    }

    void ShowActions()
    {
        bool isUnlocking = _crate.IsUnlockInProgress;
        bool canStart = _crate.CanUnlock && !isUnlocking;
        int keys = CratePurchaseService.KeysFor(_crate.Data);
        bool hasKeys = !isUnlocking && keys > 0 && keys <= Crates.GetOwnedCrateKeys(_crate.Data);
        startUnlockButton.Node.Active = canStart;
        startUnlockButton.SetBtnText(Util.GetLongTimeDurationString(TimeSpan.FromSeconds(_crate.Duration)));
        crateKeyUnlockButton.Node.Active = hasKeys;
        crateKeyUnlockButton.Node.Get<Button>()!.ShowPrice($"{keys}", Content.Get<Sprite>("key"), "OPEN");
        bool hasCheaperWay = canStart && (hasKeys || _crate.OpensForFree);
        openWithResourceButton.Node.Active = !isUnlocking && _crate.SpeedUpCostInGems > 0 && !hasCheaperWay;
        ShowPrice(openWithResourceButton, canStart ? "OPEN" : "OPEN NOW");
        // While another crate is unlocking, paying is the only option, so its button stands out.
        openWithResourceButton.Node.Get<Button>()!.Style = canStart ? "secondary" : "primary";
        unlockProgressRoot.Active = isUnlocking;
        mShownTime = null;
        ShowAdButton(isUnlocking);
        if (!isUnlocking || _crate.SpeedUpCostInGems < 1) unlockNowButton.Node.Active = false;
        else if (!unlockNowButton.Node.Active) Schedule(ShowUnlockNowButton, kPriceDelay);
    }

    void ShowAdButton(bool isUnlocking)
    {
        skipAdsButton.Node.Active = isUnlocking && _crate.MaxAdsAllowed > 0 && !_crate.OpensForFree;
        bool canWatch = _crate.AdsCompleted < _crate.MaxAdsAllowed
            && AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, CrateManager.ADSPEEDUP_PLACEMENTID);
        skipAdsButton.SetIsInteractable(canWatch);
        skipAdsButton.SetBtnText($"{_crate.AdsCompleted}/{_crate.MaxAdsAllowed}");
        skipAdsButton.SetBtnTextColor(canWatch ? "FFFFFF" : "FF8FB0");
        adSpeedUpTime.Text = _crate.AdSpeedUpValueInSeconds > 0
            ? "-" + Util.GetLongTimeDurationString(TimeSpan.FromSeconds(_crate.AdSpeedUpValueInSeconds))
            : "";
    }

    void ShowPrice(PurchaseButtonView button, string caption)
    {
        if (_crate.OpensForFree) button.ShowPrice(QZ_UI_Screen_Strings.FREE, coin: null, caption);
        else button.ShowPrice($"{_crate.SpeedUpCostInGems}", Content.Get<Sprite>("gem"), caption);
    }

    void ShowUnlockNowButton()
    {
        unlockNowButton.Node.Active = _crate.IsUnlockInProgress;
        ContinueTutorial();
    }

    /// <summary>Continues the crate tutorial if one of its steps is due here. It suggests opening the crate at once only if that is free.</summary>
    void ContinueTutorial()
    {
        int step = Game.ProfileManager.CrateFTUECount;
        bool isBeforeOpening = step is > 0 and < kGemUnlockStep;
        bool isFreeOpening = step == kGemUnlockStep && _crate.OpensForFree;
        if ((isBeforeOpening || isFreeOpening) && Game.CanCrateFTUEPlay(checkCrate: false)) Tutorial?.CheckCrateTutorial(shouldReset: true);
    }

    /// <summary>Starts a request, unless another one is in progress or there is no connection.</summary>
    void TryStart(Action request)
    {
        if (_isPurchasing || _isClosing || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        _isPurchasing = true;
        request();
    }

    void OnStartTapped() => TryStart(() => StartUnlock().Forget());

    async Task StartUnlock()
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        string uiAction = _isReminder ? "nudge" : "manual";
        Dictionary<string, object?>? trackingData = string.IsNullOrEmpty(via) ? null : new() { ["uiName"] = via, ["uiAction"] = uiAction };
        bool started = await Crates.UnlockCrateSlot(_crate, trackingData);
        UIManager.Instance.PopLoadingScreen();
        _isPurchasing = false;
        // A free crate can be opened here without waiting.
        if (started) ReportBack(staysOpen: _crate.OpensForFree);
        else QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Crate Unlock Failed"));
    }

    void OpenWithKeys()
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        Crates.PurchaseCrateKey(_crate, OnKeyPurchased);
    }

    void OnKeyPurchased(PurchaseResponse response)
    {
        _isPurchasing = false;
        UIManager.Instance.PopLoadingScreen();
        // An earlier purchase may have ended the wait for the crate, and only its response was lost.
        if (response.IsSuccess || _crate.CanClaim) ReportBack(staysOpen: false);
        else QZPopUpManager.Instance?.ShowNotice(PurchaseManager.Instance.GetErrorMessageForPurchaseFailReason(response.FailureReason));
    }

    void OpenWithGems()
    {
        if (_crate.OpensForFree) TryStart(Buy);
        else if (QZ_UtilityClass.CheckForInternetOrShowAlert())
            GemQuestion.Ask(ScriptLocalization.Get("Do you want to open this crate with gems?"),
                () => TryStart(Buy), QZ_UI_Screen_Strings.YES, DefaultAlertInfo.JustClose, QZ_UI_Screen_Strings.NO);

        void Buy()
        {
            UIManager.Instance.PushLoadingScreen(isScene: false);
            Crates.PurchaseSpeedUp(_crate, SpeedupType.Gems, OnSpeedUpPurchased);
        }
    }

    void WatchAd()
    {
        QZ_SoundManager.Instance.StopAllAudio();
        Crates.PurchaseSpeedUp(_crate, SpeedupType.Ad, (slot, result) =>
        {
            QZ_SoundManager.Instance.PlayBgClip();
            OnSpeedUpPurchased(slot, result);
        });
    }

    void OnSpeedUpPurchased(IBattleCaseSlot battleCaseSlot, SpeedUpResult result)
    {
        _isPurchasing = false;
        UIManager.Instance.PopLoadingScreen();
        bool wasAd = result.speedupTask != null;
        // An ad only shortens the wait, so the player may want to watch another one.
        if (result.isSuccess || battleCaseSlot.CanClaim) ReportBack(staysOpen: wasAd);
        else if (result.failureReason == VLPurchaseFailureReason.InsufficientFunds) purchase.ShowInsufficientFundsPopup(GameElementCurrencyType.Gem);
        // Only an ad can fail without a reason.
        else if (result.failureReason == VLPurchaseFailureReason.None) QZPopUpManager.Instance?.ShowNotice(QZ_UI_Screen_Strings.AD_FAILED_MSG);
        else if (result.failureReason != VLPurchaseFailureReason.UserCancelled)
            QZPopUpManager.Instance?.ShowNotice(PurchaseManager.Instance.GetErrorMessageForPurchaseFailReason(result.failureReason));
    }

    /// <summary>Called when the wait for a crate is over. A purchase in progress reports its own result.</summary>
    void OnSlotReady(IBattleCaseSlot slot)
    {
        if (slot == _crate && !_isPurchasing) ReportBack(staysOpen: false);
    }

    void ReportBack(bool staysOpen)
    {
        if (_isClosing || !this.IsAlive()) return;
        if (staysOpen && !_crate.CanClaim) Init(_crate);
        else Close();
        callback?.Invoke(_crate);
    }
}
