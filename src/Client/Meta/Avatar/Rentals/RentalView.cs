using Api;
using QZ_MiniTasks;
using VelMora.Core;

namespace Client;

/// <summary>Buttons for getting an item by watching video ads: one ad to rent it, several to keep it.</summary>
public sealed class RentalView : Component
{
    const string kOneAtATime = "You can rent only 1 item at a time. Do you want to rent this item?", kPurpose = "watch_x_ad";

    [Field] CustomButtonView m_rentButton = null!;
    [Field] Node mExpiry = null!;
    [Field] Label m_rentalTimerTxt = null!;
    [Field] Node? m_purchaseButton;
    [Field] UnlockButtonView? m_unlockButton;

    GameTimer? timer;
    RentalViewArgs viewArgs;

    static RentalManager Rentals => RentalManager.Instance;
    static ITaskManager Tasks => VLSDKManager.Instance.TaskManager;

    protected override void OnDestroyed() => timer?.UnSubscribeFromTimerTickEvent(OnTimerUpdated);

    public void Init(RentalViewArgs args)
    {
        Reset();
        viewArgs = args;
        ShowPrice();
        bool isRunning = args.rentalDetail is { IsValid: true };
        bool canRent = args is { allowRent: true, rentalItem.CanRent: true };
        bool isOwnedForever = args.isOwned && !isRunning;
        if (canRent && !isOwnedForever)
        {
            if (isRunning)
            {
                // The timer was started by RentalManager.
                timer = GameTimerManager.Instance.GetTimerWithId(args.rentalDetail!.Value.id);
                timer?.SubscribeToTimerTickEvent(OnTimerUpdated);
                ShowRentedState(args.isEquipped ? RentViewState.Equipped : RentViewState.Equip);
                SetRentalTimer();
            }
            else ShowOffer();
            ShowRentButton(AdManager.GetInstance().IsAdsEnabled);
        }
        SetUnlockViewState();
    }

    public void Reset()
    {
        timer?.UnSubscribeFromTimerTickEvent(OnTimerUpdated);
        timer = null;
        viewArgs = viewArgs with { itemId = "", rentalDetail = null, playerTask = null };
        ShowRentButton(false);
        ShowRentalTimer(false);
        ShowUnlockButton(false);
        ShowPrice();
    }

    /// <summary>Shows the purchase button, except on the tab of the colours, which have no price.</summary>
    void ShowPrice() => ShowPurchaseButton(viewArgs.customizationTab != InventroyTab.eColor);

    /// <summary>Offers the item for rent.</summary>
    void ShowOffer()
    {
        ShowRentedState(RentViewState.AvailableToRent);
        ShowTerms();
    }

    /// <summary>Sets up the rent button for a state.</summary>
    void ShowRentedState(RentViewState state)
    {
        m_rentButton.Init(text: null, OnRentTap);
        string term = state switch { RentViewState.Equipped => "EQUIPPED", RentViewState.Equip => "EQUIP", _ => "RENT" };
        var icon = state == RentViewState.AvailableToRent ? Content.Get<Sprite>("ad") : null;
        m_rentButton.SetButtonWithIcon(ScriptLocalization.Get(term), icon);
        m_rentButton.SetIsInteractable(state != RentViewState.Equipped);
    }

    /// <summary>Shows how long a rental lasts, in the place of the remaining time.</summary>
    void ShowTerms()
    {
        var time = TimeSpan.FromSeconds(MatchRules.Of<AccountRules>().Rental.Seconds);
        SetRentalTimerText(ScriptLocalization.Format("RENT_TERMS", Util.GetTimeDurationString(time, requiredSectionCount: 1).Trim()));
        ShowRentalTimer(AdManager.GetInstance().IsAdsEnabled);
    }

    /// <summary>Shows the remaining time of the rental. If it has ended, offers the item again.</summary>
    void SetRentalTimer()
    {
        if (timer is not { TimeRemaining: > 0 })
        {
            ShowOffer();
            return;
        }
        string timeLeft = Util.GetTimeDurationString(TimeSpan.FromSeconds(timer.TimeRemaining), requiredSectionCount: 2);
        SetRentalTimerText($"{ScriptLocalization.Get("Expires")} : {timeLeft}");
        ShowRentalTimer(true);
    }

    void OnTimerUpdated() => SetRentalTimer();

    void OnRentTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        // The screen equips an item that is rented already.
        if (viewArgs.rentalDetail is { IsValid: true }) viewArgs.onRentalDone?.Invoke(true, viewArgs.itemId);
        else if (!Rentals.GetActiveRentals().Any()) RentItem();
        else QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get(kOneAtATime),
            onClickOfPosBtn: RentItem, posBtnText: QZ_UI_Screen_Strings.YES, onClickOfNegBtn: DefaultAlertInfo.JustClose, negBtnText: QZ_UI_Screen_Strings.NO);
    }

    void RentItem()
    {
        var args = viewArgs;
        if (!Rentals.CanRent(args.itemId))
        {
            args.onRentalDone?.Invoke(false, args.itemId);
            return;
        }
        m_rentButton.SetIsInteractable(false);
        Rentals.RentItem(args.itemId, [RentalType.Ad], args.uiName, args.uiLocation, isRented => OnRentDone(isRented, args));
    }

    /// <summary>Reports the result, unless the player cancelled.</summary>
    void OnRentDone(bool? isRented, RentalViewArgs args)
    {
        if (!this.IsAlive()) return;
        m_rentButton.SetIsInteractable(true);
        if (isRented is { } isDone) args.onRentalDone?.Invoke(isDone, args.itemId);
    }

    void SetUnlockViewState()
    {
        // Items are rented and unlocked only for video ads.
        if (!AdManager.GetInstance().IsAdsEnabled)
        {
            ShowRentButton(false);
            return;
        }
        if (m_unlockButton == null || viewArgs.playerTask is not { } task || task.IsExpired()) return;
        int target = (int)task.Target, progress = (int)task.Progress;
        ShowUnlockButton(true);
        m_unlockButton.Interactable = true;
        m_unlockButton.Init(ScriptLocalization.Format("CLAIM FOR FREE", target), progress, target,
            GameTimerManager.Instance.GetTimerWithId(task.TaskId), viewArgs.itemId, () => UnlockButtonTap(task));
        ShowRentButton(false);
        ShowRentalTimer(false);
        // An item that can be claimed for free isn't sold.
        if (progress >= target) ShowPurchaseButton(false);
    }

    /// <summary>Shows another video ad. After the last one, claims the item.</summary>
    void UnlockButtonTap(PlayerTask task)
    {
        // The view may show another item by the time the ad has ended.
        var args = viewArgs;
        // If true, the tap shows no ad and only claims the item, for example because an earlier claim has failed.
        bool hadWatchedAllAds = task.Progress >= task.Target;
        m_unlockButton!.Interactable = false;
        var adRequest = new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.EarnSkin,
            purpose = kPurpose,
            uiName = args.uiName,
            uiLocation = args.uiLocation,
            callback = watched =>
            {
                if (watched.adStatus == AdStatus.FAILED) FailedAd.Tell(watched.placementId);
            },
        };
        Tasks.ProcessPlayerTask(task.TaskId, PlayerTaskHandlerType.AdCounter, new AdTaskHandlerData(adRequest), OnProcessed);

        void OnProcessed(bool isRewardPaid, List<Reward>? rewards, PlayerTask? counted)
        {
            if (isRewardPaid) FetchItemAndReport();
            else if (hadWatchedAllAds) Report(isClaimed: false);
            else ShowProgress(counted ?? task);
        }

        // The screen equips the item, so the player's data must contain it by then.
        void FetchItemAndReport() =>
            GameManager.GetInstance().GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => Report(isClaimed: true));

        void Report(bool isClaimed)
        {
            if (this.IsAlive()) args.onRentalDone?.Invoke(isClaimed, args.itemId);
        }

        void ShowProgress(PlayerTask counted)
        {
            if (!this.IsAlive() || viewArgs.itemId != args.itemId) return;
            viewArgs = viewArgs with { playerTask = counted };
            SetUnlockViewState();
        }
    }

    void ShowRentButton(bool show) => m_rentButton.Node.Active = show;
    void ShowRentalTimer(bool show) => mExpiry.Active = show;
    void SetRentalTimerText(string text) => m_rentalTimerTxt.Text = text;

    void ShowUnlockButton(bool show)
    {
        if (m_unlockButton != null) m_unlockButton.Node.Active = show;
    }

    void ShowPurchaseButton(bool show)
    {
        if (m_purchaseButton != null) m_purchaseButton.Active = show;
    }
}
