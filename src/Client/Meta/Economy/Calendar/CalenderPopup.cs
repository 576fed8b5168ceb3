using System.Collections;
using Api;
using Client;
using QZ.Core;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Shows the daily login rewards of a week as cards on a washing line: claimed, today's and coming ones.</summary>
public sealed class CalenderPopup : PopUp
{
    const int kRewardsIntendedToShow = 7;
    const float kMaxGap = 28, kMargin = 30, kSwingInterval = 0.04f, kScrollTime = 0.5f, kReloadDelay = 1.5f, kRetryDelay = 5;

    /// <summary>X positions of the claim button and the one that doubles the reward, when both are shown side by side.</summary>
    const float kClaimButtonX = 170, kDoubleButtonX = -250;
    const string kUiLocation = "Home_Screen", kUiName = "Daily_Login";

    [Field] Label m_weekCntTxt = null!;
    [Field] ScrollView m_scrollView = null!;

    /// <summary>Coloured part of the washing line, which ends at the last card that the player has reached.</summary>
    [Field] Image mReached = null!;
    [Field] Template m_calenderRewardItem = null!;
    [Field] Template mTakenItem = null!;
    [Field] Template mTodaysItem = null!;
    [Field] Template mLastItem = null!;
    [Field] Button m_closeBtn = null!;
    [Field] Button m_claimBtn = null!;
    [Field] Button m_doubleRewardBtn = null!;
    [Field] Button m_nextWeekRewardBtn = null!;
    [Field] Node m_disabledClaimBtn = null!;
    [Field] Node mCountdown = null!;
    [Field] Label m_nextRewardInTxt = null!;
    [Field] Node m_loadingState = null!;
    [Field] Label m_loadingStatusTxt = null!;
    [Field] PurseFlight mFlight = null!;

    readonly List<CalenderRewardItem> mCards = [];

    /// <summary>The next reward to claim, which may not be available yet: see <see cref="HasAvailableReward"/>.</summary>
    VLCalendarRewardStatus? mRewardThatCanBeClaimed;
    VLCalendarRewardStatus? mClaimedReward;
    CalenderRewardItem? mRewardCardThatCanBeClaimed;
    Routine? mRewardCountDownTimer;
    float mWeekWidth;
    int mFirstDay;
    bool mIsBusy;

    static CalendarManager Days => CalendarManager.Instance;

    public override void OnSetup()
    {
        m_closeBtn.Tapped += HideCalenderPopup;
        m_claimBtn.Tapped += () => Press(m_claimBtn, OnRewardClaimBtnClicked);
        m_doubleRewardBtn.Tapped += () => Press(m_doubleRewardBtn, OnDoubleRewardBtnClicked);
        m_nextWeekRewardBtn.Tapped += OnNextWeekBtnClicked;
        mWeekWidth = m_scrollView.Rect.Size.X;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        SetLoadingState(showLoading: true, LOADING + "...");
        HideButtons();
        m_nextWeekRewardBtn.Node.Active = mCountdown.Active = false;
        m_weekCntTxt.Text = "";
        LoadData(animatesCards: true);
    }

    public override void OnPop() => PopFinished();

    protected override void OnPaused(bool paused)
    {
        if (!paused && !mIsBusy) LoadData();
    }

    /// <summary>Fetches the calendar from the backend and shows it.</summary>
    /// <param name="failedClaim">A reward whose claim failed. An error is shown, unless the calendar says that the reward was claimed after all.</param>
    void LoadData(bool animatesCards = false, bool stampsLastClaimed = false, VLCalendarRewardStatus? failedClaim = null)
    {
        Days.GetCalendarRewards(CalendarType.Daily, OnFetched);

        void OnFetched(bool isSuccess, List<VLCalendarRewardStatus> days)
        {
            if (!this.IsAlive()) return;
            SetLoadingState(showLoading: !isSuccess, CHECK_CONNECTION_MSG);
            if (days.Count == 0)
            {
                // The fetch has failed. The next attempt neither stamps a card nor reports a failed claim.
                Schedule(() => LoadData(animatesCards), kRetryDelay);
                return;
            }
            int lastClaimed = Days.GetLastClaimedTimeUnit(CalendarType.Daily);
            ShowCards(days, lastClaimed);
            if (animatesCards) SwingCardsIn();
            if (stampsLastClaimed) CardOf(lastClaimed)?.Stamp();
            SetClaimBtnState();
            Stop(mRewardCountDownTimer);
            mRewardCountDownTimer = Run(ShowNextRewardTimer());
            if (failedClaim?.TimeUnit > lastClaimed) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        }
    }

    /// <summary>Shows the current week. If all its rewards are claimed, the next week follows beside it.</summary>
    void ShowCards(List<VLCalendarRewardStatus> days, int lastClaimed)
    {
        mRewardThatCanBeClaimed = Days.GetReward(CalendarType.Daily, lastClaimed + 1);
        mClaimedReward = Days.GetReward(CalendarType.Daily, lastClaimed);
        bool isWeekOver = IsLastOfWeek(lastClaimed) && !HasAvailableReward;
        mFirstDay = GetStartIndexToShowRewards(lastClaimed, isWeekOver);
        ShowWeeks(days, lastClaimed, weeks: isWeekOver ? 2 : 1);
    }

    /// <summary>The card of a day; null if the day isn't shown.</summary>
    CalenderRewardItem? CardOf(int day) => mCards.ElementAtOrDefault(day - mFirstDay);

    /// <summary>True if a reward can be claimed now.</summary>
    bool HasAvailableReward => mRewardThatCanBeClaimed is { IsAvailable: true };

    static bool IsLastOfWeek(int day) => day % kRewardsIntendedToShow == kRewardsIntendedToShow - 1;

    /// <summary>Index of the first day to show. A completed week stays visible until the next one opens.</summary>
    static int GetStartIndexToShowRewards(int lastClaimed, bool isWeekOver)
    {
        int next = lastClaimed + 1;
        if (isWeekOver) return next - kRewardsIntendedToShow;
        int week = next / kRewardsIntendedToShow;
        return week * kRewardsIntendedToShow;
    }

    void SwingCardsIn()
    {
        foreach (var (index, card) in mCards.Index()) card.SwingIn(index * kSwingInterval);
    }

    void ShowWeeks(List<VLCalendarRewardStatus> days, int lastClaimed, int weeks)
    {
        foreach (var card in mCards) card.Node.Destroy();
        mCards.Clear();
        m_scrollView.Content.Rect!.SizeDelta = new(mWeekWidth * weeks, m_scrollView.Content.Rect.SizeDelta.Y);
        for (int week = 0; week < weeks; week++)
        {
            var daysOfWeek = days.Skip(mFirstDay + week * kRewardsIntendedToShow).Take(kRewardsIntendedToShow);
            List<CalenderRewardItem> cards = [.. daysOfWeek.Select(day => CreateCard(day, lastClaimed))];
            PlaceInRow(cards, left: week * mWeekWidth);
            mCards.AddRange(cards);
        }
        int reachedDay = HasAvailableReward ? lastClaimed + 1 : lastClaimed;
        float reachedX = CardOf(reachedDay)?.Rect.Position.X ?? 0;
        mReached.Rect.SizeDelta = new(reachedX, mReached.Rect.SizeDelta.Y);
        m_scrollView.Place = Vector2.Zero;
        m_scrollView.Horizontal = m_nextWeekRewardBtn.Node.Active = weeks > 1;
        SetWeekCount(mFirstDay);
    }

    /// <summary>Places the cards of a week side by side, centred in the width of the week. Many or wide cards have smaller gaps.</summary>
    void PlaceInRow(List<CalenderRewardItem> cards, float left)
    {
        float cardsWidth = cards.Sum(card => card.Width);
        int gaps = cards.Count - 1;
        float gap = gaps < 1 ? 0 : MathF.Min(kMaxGap, (mWeekWidth - kMargin - cardsWidth) / gaps);
        float unusedWidth = mWeekWidth - cardsWidth - gap * gaps;
        float x = left + unusedWidth / 2;
        foreach (var card in cards)
        {
            card.Rect.Position = new(x + card.Width / 2, card.Rect.Position.Y);
            x += card.Width + gap;
        }
    }

    CalenderRewardItem CreateCard(VLCalendarRewardStatus day, int lastClaimed)
    {
        var template = day switch
        {
            { Claimed: true } => mTakenItem,
            { IsAvailable: true } => mTodaysItem,
            _ => IsLastOfWeek(day.TimeUnit) ? mLastItem : m_calenderRewardItem,
        };
        var card = template.Make(m_scrollView.Content).Get<CalenderRewardItem>()!;
        card.InitializeCalenderRewardItem(CalendarType.Daily, day, IsTodaysReward(day, lastClaimed));
        if (day.IsAvailable) mRewardCardThatCanBeClaimed = card;
        return card;
    }

    /// <summary>Whether the day's reward is the last one claimed, and the next one hasn't opened yet. The card of such a day is titled "Today".</summary>
    bool IsTodaysReward(VLCalendarRewardStatus day, int lastClaimed) => day.TimeUnit == lastClaimed && !HasAvailableReward;

    void SetWeekCount(int day) => m_weekCntTxt.Text = $"{WEEK} {day / kRewardsIntendedToShow + 1}";

    void SetLoadingState(bool showLoading, string message)
    {
        m_loadingState.Active = showLoading;
        m_loadingStatusTxt.Text = message;
        m_scrollView.Node.Active = !showLoading;
    }

    /// <summary>Hides the buttons until the calendar is loaded.</summary>
    void HideButtons() => m_claimBtn.Node.Active = m_doubleRewardBtn.Node.Active = m_disabledClaimBtn.Active = false;

    /// <summary>Updates the buttons. After a claim, the claim button opens the wardrobe at a new outfit or hat, or hatches a pod.</summary>
    void SetClaimBtnState()
    {
        string? claimText = HasAvailableReward ? CLAIM : TextForUse(mClaimedReward);
        bool hasClaimButton = claimText != null;
        bool hasDoubleButton = CanShowDoubleRewardButton;
        m_claimBtn.Node.Active = hasClaimButton;
        m_claimBtn.Text = claimText ?? CLAIM;
        m_doubleRewardBtn.Node.Active = hasDoubleButton;
        m_disabledClaimBtn.Active = !hasClaimButton && !hasDoubleButton;
        m_claimBtn.Interactable = m_doubleRewardBtn.Interactable = true;
        // A button that is shown alone is centred.
        bool areSideBySide = hasClaimButton && hasDoubleButton;
        m_claimBtn.Rect.Position = new(areSideBySide ? kClaimButtonX : 0, m_claimBtn.Rect.Position.Y);
        m_doubleRewardBtn.Rect.Position = new(areSideBySide ? kDoubleButtonX : 0, m_doubleRewardBtn.Rect.Position.Y);
    }

    /// <summary>Text of the button that hatches or equips a claimed reward; null if the reward is neither a pod nor wearable.</summary>
    static string? TextForUse(VLCalendarRewardStatus? claimed)
    {
        if (DetailsOf(claimed) is not { } reward) return null;
        if (reward.IsHatchable) return HATCH;
        return reward.IsWearable ? EQUIP_THIS : null;
    }

    /// <summary>The reward that an ad would double: the available one, otherwise the last claimed one.</summary>
    VLCalendarRewardStatus? RewardToDouble => HasAvailableReward ? mRewardThatCanBeClaimed : mClaimedReward;

    bool CanShowDoubleRewardButton => AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, AdPlacementIds.DoubleDaily)
        && RewardToDouble is { EscrowId.Length: > 0 } reward && reward.IsCurrencyType();

    void OnRewardClaimBtnClicked()
    {
        if (HasAvailableReward) ClaimReward(isDoubler: false);
        else GoToStore();
    }

    void OnDoubleRewardBtnClicked()
    {
        if (HasAvailableReward) ClaimReward(isDoubler: true);
        else HandleDoubleReward();
    }

    void ClaimReward(bool isDoubler)
    {
        if (mIsBusy || mRewardThatCanBeClaimed is not { } reward || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        mIsBusy = true;
        m_claimBtn.Interactable = m_doubleRewardBtn.Interactable = false;
        Days.ClaimReward(CalendarType.Daily, reward.TimeUnit, (isSuccess, _, paid) =>
        {
            if (!this.IsAlive()) return;
            // After a failure the player's data and the calendar are fetched again: the reward may have been paid, and only the response lost.
            if (isSuccess) OnRewardClaimSuccess(reward, paid, isDoubler);
            else
            {
                mIsBusy = false;
                VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
                LoadData(failedClaim: reward);
            }
        });
    }

    /// <param name="paid">What the player has received, which can be gold instead of the reward.</param>
    void OnRewardClaimSuccess(VLCalendarRewardStatus reward, List<Reward> paid, bool isDoubler)
    {
        mClaimedReward = reward;
        m_claimBtn.Node.Active = m_doubleRewardBtn.Node.Active = false;
        FlyToCurrencyDisplay(paid);
        Run(ShowRewardClaimedAnim(isDoubler));
    }

    IEnumerator ShowRewardClaimedAnim(bool isDoubler)
    {
        if (mRewardCardThatCanBeClaimed.IsAlive()) yield return mRewardCardThatCanBeClaimed.Shrink();
        mIsBusy = false;
        mRewardThatCanBeClaimed = null;
        if (isDoubler) HandleDoubleReward();
        LoadData(stampsLastClaimed: true);
    }

    void FlyToCurrencyDisplay(List<Reward> rewards)
    {
        QZ_SoundManager.Instance.PlayAudioClip("Token_Burst");
        mFlight.Fly(rewards, mRewardCardThatCanBeClaimed.IsAlive() ? mRewardCardThatCanBeClaimed.RewardPlace : null);
    }

    void HandleDoubleReward()
    {
        if (mIsBusy || mClaimedReward is not { EscrowId.Length: > 0 } reward) return;
        mIsBusy = true;
        AdManager.GetInstance().ShowRewardedVideoAdWithEscrowId(new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.DoubleDaily,
            purpose = AdPlacementIds.DoubleDaily,
            escrowId = reward.EscrowId,
            autoClaimReward = true,
            uiName = kUiName,
            uiLocation = kUiLocation,
            callback = OnDoublerAdCompletedCallback,
        });
    }

    /// <summary>Called when the ad has ended. After a skipped ad the player may try again, as the server holds the reward for a while.</summary>
    void OnDoublerAdCompletedCallback(AdWatchResponse adWatchResponse)
    {
        if (!this.IsAlive()) return;
        mIsBusy = false;
        if (adWatchResponse.adStatus == AdStatus.SUCCESS) FlyToCurrencyDisplay([.. adWatchResponse.rewards ?? []]);
        else OnDoublerFailed(adWatchResponse.adStatus);
        LoadData();
    }

    static void OnDoublerFailed(AdStatus adStatus)
    {
        if (adStatus == AdStatus.FAILED) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }

    /// <summary>Opens the wardrobe at the claimed outfit or hat, or hatches the claimed pod.</summary>
    void GoToStore()
    {
        if (DetailsOf(mClaimedReward) is not { RewardElement: { } element } taken) return;
        HideCalenderPopup();
        if (taken.IsHatchable) Wearing.PutOn(element, _ => { });
        else QZUIManager.Instance.GoToStore(taken.RewardType, element.Id, dailyLoginCustimzationDeeplink: true);
    }

    void OnNextWeekBtnClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_nextWeekRewardBtn.Node, AudioClipHandler.ClickDefault, () =>
    {
        m_nextWeekRewardBtn.Node.Active = false;
        m_scrollView.ScrollTo(Vector2.UnitX, kScrollTime).With(Ease.InOutSine);
        SetWeekCount(mFirstDay + kRewardsIntendedToShow);
    });

    /// <summary>Counts down to the next reward, then fetches the calendar again. If a reward can be claimed already, there is no countdown.</summary>
    IEnumerator ShowNextRewardTimer()
    {
        mCountdown.Active = !HasAvailableReward;
        if (HasAvailableReward) yield break;
        while (mRewardThatCanBeClaimed is { TimeToStart: > 0 })
        {
            var left = TimeSpan.FromSeconds(Days.GetTimeLeftForNextReward(CalendarType.Daily));
            m_nextRewardInTxt.Text = $"{NEXT_REWARD_IN} : {Util.GetTimeDurationString(left, requiredSectionCount: 2)}";
            yield return Wait.AppSeconds(1);
        }
        mCountdown.Active = false;
        yield return Wait.AppSeconds(kReloadDelay);
        LoadData();
    }

    void Press(Button button, Action act)
    {
        if (!mIsBusy) QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickPositive, act);
    }

    void HideCalenderPopup() => UIManager.Instance.CloseScreen(id);

    static CalendarItemDetails? DetailsOf(VLCalendarRewardStatus? day) => day?.Rewards is [var reward, ..] ? new(reward) : null;
}
