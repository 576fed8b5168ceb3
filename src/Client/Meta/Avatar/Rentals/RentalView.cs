using System.Globalization;
using Api;

namespace Client;

/// <summary>The buttons beside a thing that can be had without paying: rented for a clip, or earned with several.</summary>
public sealed class RentalView : Component
{
    const string kOneOnly = "You can rent only 1 item at a time. Do you want to rent this item?";

    [Field] Button m_rentButton = null!;
    [Field] Node mExpiry = null!;
    [Field] Label m_rentalTimerTxt = null!;
    [Field] Button? m_unlockButton;
    [Field] Slider? progressBar;
    [Field] Label? m_progressTxt;

    string mItem = "", mPlace = "";
    bool mIsWorn, mIsBusy;
    long mShownLeft = -1;
    RentalDetail mRental;
    Action<AdStatus, string>? mDone;

    static RentalManager Rentals => RentalManager.Instance;
    static ITaskManager Tasks => VLSDKManager.Instance.TaskManager;

    PlayerTask? Task => Tasks.GetTaskForItemId(mItem, TaskType.Rewardable, true) is { } task && !task.IsExpired() ? task : null;

    protected override void OnCreated()
    {
        m_rentButton.Tapped += OnRentTap;
        if (m_unlockButton != null) m_unlockButton.Tapped += UnlockButtonTap;
    }

    protected override void OnEnabled() => PlayerTaskManager.OnItemTaskRefreshed += OnTaskRefreshed;
    protected override void OnDisabled() => PlayerTaskManager.OnItemTaskRefreshed -= OnTaskRefreshed;

    /// <param name="itemId">Empty hides all.</param>
    /// <param name="done">Hears how each attempt ended; after a success the thing can be put on.</param>
    public void Init(string itemId, bool isWorn, string place, Action<AdStatus, string> done)
    {
        (mItem, mIsWorn, mPlace, mDone, mShownLeft) = (itemId, isWorn, place, done, -1);
        Show();
    }

    public void Reset() => Init("", false, "", (_, _) => { });

    /// <summary>Is there a way to have it without paying?</summary>
    public static bool IsAdFree(string itemId) => AdManager.GetInstance().IsAdsEnabled && GameManager.GetInstance().GetAdCurrencyDetails(itemId) != null
        && Tasks.GetTaskForItemId(itemId, TaskType.Rewardable, true) != null;

    protected override void OnFrame()
    {
        if (mShownLeft >= 0) ShowTimeLeft();
    }

    void Show()
    {
        bool hasClips = AdManager.GetInstance().IsAdsEnabled && mItem != "";
        bool isEarned = hasClips && m_unlockButton != null && IsAdFree(mItem) && Task != null;
        if (m_unlockButton != null) m_unlockButton.Node.Active = isEarned;
        if (isEarned) ShowProgress(Task!);
        var rental = mItem == "" ? null : Rentals.GetCurrentRental(mItem);
        m_rentButton.Node.Active = hasClips && !isEarned && (rental != null || Rentals.CanRent(mItem));
        m_rentButton.Term = rental == null ? "RENT" : mIsWorn ? "EQUIPPED" : "EQUIP";
        m_rentButton.Icon = rental == null ? Content.Get<Sprite>("ad") : null;
        m_rentButton.Interactable = !mIsBusy && (rental == null || !mIsWorn);
        mExpiry.Active = rental != null;
        mRental = rental ?? mRental;
        mShownLeft = rental != null ? 0 : -1;
        if (rental != null) ShowTimeLeft();
    }

    void ShowTimeLeft()
    {
        long left = Rentals.GetCurrentRental(mItem)?.ValidTillInSeconds ?? 0;
        if (left == mShownLeft) return;
        mShownLeft = left;
        if (left <= 0)
        {
            Show();
            Rentals.GiveBack(mRental);
        }
        else m_rentalTimerTxt.Text = $"{ScriptLocalization.Get("Expires")} : {Util.GetTimeDurationString(TimeSpan.FromSeconds(left), 2)}";
    }

    void ShowProgress(PlayerTask task)
    {
        int watched = (int)Math.Min(task.Progress, task.Target);
        m_unlockButton!.Interactable = !mIsBusy;
        if (progressBar != null) progressBar.Value = task.Target > 0 ? watched / (float)task.Target : 0;
        if (m_progressTxt != null) m_progressTxt.Text = string.Create(CultureInfo.InvariantCulture, $"{watched}/{task.Target}");
    }

    void OnRentTap()
    {
        if (Rentals.IsRented(mItem)) mDone?.Invoke(AdStatus.SUCCESS, mItem);
        else if (!Rentals.GetActiveRentals().Any()) RentItem();
        else QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get(kOneOnly),
            onClickOfPosBtn: RentItem, posBtnText: QZ_UI_Screen_Strings.YES, onClickOfNegBtn: () => { }, negBtnText: QZ_UI_Screen_Strings.NO);
    }

    void RentItem()
    {
        string item = mItem;
        SetBusy(true);
        Rentals.RentItem(item, "", mPlace, status => End(status, item));
    }

    /// <summary>One more clip; the last one brings the thing itself.</summary>
    void UnlockButtonTap()
    {
        if (Task is not { } task) return;
        string item = mItem;
        SetBusy(true);
        Tasks.ProcessPlayerTask(task.TaskId, PlayerTaskHandlerType.AdCounter,
            new AdTaskHandlerData(new() { placementId = AdPlacementIds.EarnSkin, purpose = "watch_x_ad", uiLocation = mPlace }), (isSuccess, _, _) =>
        {
            if (isSuccess) GameManager.GetInstance().GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => End(AdStatus.SUCCESS, item));
            else End(AdStatus.SKIPPED, item);
        });
    }

    void End(AdStatus status, string item)
    {
        if (!this.IsAlive()) return;
        SetBusy(false);
        mDone?.Invoke(status, item);
    }

    void SetBusy(bool isBusy)
    {
        mIsBusy = isBusy;
        Show();
    }

    void OnTaskRefreshed(string itemId)
    {
        if (itemId == mItem) Show();
    }
}
