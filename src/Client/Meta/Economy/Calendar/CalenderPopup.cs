using System.Collections;
using Api;
using Client;
using QZ.Core;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>The week of daily gifts on a washing line: what was taken, what is today's, and what comes.</summary>
public sealed class CalenderPopup : PopUp
{
    const int kRewardsIntendedToShow = 7;
    const float kMostGap = 28, kMargin = 30, kBetweenLeaves = 0.04f, kReel = 0.5f, kBeforeReload = 1.5f, kAgain = 5;
    const string kLocation = "Home_Screen", kName = "Daily_Login";

    [Field] Label m_weekCntTxt = null!;
    [Field] ScrollView m_scrollView = null!;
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

    readonly List<CalenderRewardItem> mLeaves = [];
    VLCalendarRewardStatus? mRewardThatCanBeClaimed, mClaimedReward;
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
        SetLoadingState(true, LOADING + "...");
        SetClaimBtnState(false, false);
        m_nextWeekRewardBtn.Node.Active = mCountdown.Active = false;
        m_weekCntTxt.Text = "";
        LoadData(swings: true);
    }

    public override void OnPop() => PopFinished();

    protected override void OnPaused(bool paused)
    {
        if (!paused && !mIsBusy) LoadData();
    }

    /// <summary>Shows the calendar as the backend has it now.</summary>
    /// <param name="asked">A gift that was asked for in vain: the player hears of it, unless it turns out to be his.</param>
    void LoadData(bool swings = false, bool stamps = false, VLCalendarRewardStatus? asked = null) =>
        Days.GetCalendarRewards(CalendarType.Daily, (isSuccess, days) =>
    {
        if (!this.IsAlive()) return;
        SetLoadingState(!isSuccess, CHECK_CONNECTION_MSG);
        if (days.Count == 0)
        {
            Schedule(() => LoadData(swings), kAgain);
            return;
        }
        int last = Days.GetLastClaimedTimeUnit(CalendarType.Daily);
        mRewardThatCanBeClaimed = Days.GetReward(CalendarType.Daily, last + 1);
        mClaimedReward = Days.GetReward(CalendarType.Daily, last);
        bool isWeekOver = last % kRewardsIntendedToShow == kRewardsIntendedToShow - 1 && mRewardThatCanBeClaimed is not { IsAvailable: true };
        mFirstDay = GetStartIndexToShowRewards(last, isWeekOver);
        ShowWeeks(days, last, isWeekOver ? 2 : 1);
        if (swings) foreach (var (place, leaf) in mLeaves.Index()) leaf.SwingIn(place * kBetweenLeaves);
        if (stamps) mLeaves.ElementAtOrDefault(last - mFirstDay)?.Stamp();
        SetClaimBtnState(mRewardThatCanBeClaimed is { IsAvailable: true }, true);
        Stop(mRewardCountDownTimer);
        mRewardCountDownTimer = Run(ShowNextRewardTimer());
        if (asked?.TimeUnit > last) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    });

    /// <summary>A week that has just ended stays in view until the next one opens.</summary>
    static int GetStartIndexToShowRewards(int last, bool isWeekOver) =>
        isWeekOver ? last + 1 - kRewardsIntendedToShow : (last + 1) / kRewardsIntendedToShow * kRewardsIntendedToShow;

    void ShowWeeks(List<VLCalendarRewardStatus> days, int last, int weeks)
    {
        foreach (var leaf in mLeaves) leaf.Node.Destroy();
        mLeaves.Clear();
        float reached = 0;
        m_scrollView.Content.Rect!.SizeDelta = new(mWeekWidth * weeks, m_scrollView.Content.Rect.SizeDelta.Y);
        for (int week = 0; week < weeks; week++)
        {
            var leaves = days.Skip(mFirstDay + week * kRewardsIntendedToShow).Take(kRewardsIntendedToShow).Select(day => MakeLeaf(day, last)).ToList();
            float gap = leaves.Count < 2 ? 0 : MathF.Min(kMostGap, (mWeekWidth - kMargin - leaves.Sum(leaf => leaf.Width)) / (leaves.Count - 1));
            float x = week * mWeekWidth + (mWeekWidth - leaves.Sum(leaf => leaf.Width) - gap * (leaves.Count - 1)) / 2;
            foreach (var leaf in leaves)
            {
                leaf.Rect.Position = new(x + leaf.Width / 2, leaf.Rect.Position.Y);
                if (mFirstDay + mLeaves.Count == (mRewardThatCanBeClaimed is { IsAvailable: true } ? last + 1 : last)) reached = leaf.Rect.Position.X;
                mLeaves.Add(leaf);
                x += leaf.Width + gap;
            }
        }
        mReached.Rect.SizeDelta = new(reached, mReached.Rect.SizeDelta.Y);
        m_scrollView.Place = Vector2.Zero;
        m_scrollView.Horizontal = m_nextWeekRewardBtn.Node.Active = weeks > 1;
        SetWeekCount(mFirstDay);
    }

    CalenderRewardItem MakeLeaf(VLCalendarRewardStatus day, int last)
    {
        bool isLastOfWeek = day.TimeUnit % kRewardsIntendedToShow == kRewardsIntendedToShow - 1;
        var pattern = day.Claimed ? mTakenItem : day.IsAvailable ? mTodaysItem : isLastOfWeek ? mLastItem : m_calenderRewardItem;
        var leaf = pattern.Make(m_scrollView.Content).Get<CalenderRewardItem>()!;
        leaf.InitializeCalenderRewardItem(CalendarType.Daily, day, IsTodaysReward(day, last));
        if (day.IsAvailable) mRewardCardThatCanBeClaimed = leaf;
        return leaf;
    }

    /// <summary>What was taken today keeps that title until the next one opens.</summary>
    bool IsTodaysReward(VLCalendarRewardStatus day, int last) => day.TimeUnit == last && mRewardThatCanBeClaimed is not { IsAvailable: true };

    void SetWeekCount(int day) => m_weekCntTxt.Text = $"{WEEK} {day / kRewardsIntendedToShow + 1}";

    void SetLoadingState(bool showLoading, string message)
    {
        m_loadingState.Active = showLoading;
        m_loadingStatusTxt.Text = message;
        m_scrollView.Node.Active = !showLoading;
    }

    /// <summary>What was taken and can be worn is put on by the same button.</summary>
    void SetClaimBtnState(bool canClaim, bool isLoaded)
    {
        var taken = DetailsOf(mClaimedReward);
        bool canEquip = !canClaim && isLoaded && (taken?.IsWorn == true || taken?.IsPod == true);
        m_claimBtn.Node.Active = canClaim || canEquip;
        m_claimBtn.Text = !canEquip ? CLAIM : taken?.IsPod == true ? HATCH : EQUIP_THIS;
        m_doubleRewardBtn.Node.Active = CanShowDoubleRewardButton && isLoaded;
        m_disabledClaimBtn.Active = isLoaded && !canClaim && !canEquip && !m_doubleRewardBtn.Node.Active;
        m_claimBtn.Interactable = m_doubleRewardBtn.Interactable = true;
        // alone it stands in the middle
        m_claimBtn.Rect.Position = new(m_doubleRewardBtn.Node.Active ? 170 : 0, m_claimBtn.Rect.Position.Y);
        m_doubleRewardBtn.Rect.Position = new(m_claimBtn.Node.Active ? -250 : 0, m_doubleRewardBtn.Rect.Position.Y);
    }

    /// <summary>Today's gift, or the one that was taken and whose clip has not been watched to the end.</summary>
    VLCalendarRewardStatus? Doubled => mRewardThatCanBeClaimed is { IsAvailable: true } ? mRewardThatCanBeClaimed : mClaimedReward;

    bool CanShowDoubleRewardButton => AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, AdPlacementIds.DoubleDaily)
        && Doubled is { EscrowId.Length: > 0 } reward && reward.IsCurrencyType();

    void OnRewardClaimBtnClicked()
    {
        if (mRewardThatCanBeClaimed is { IsAvailable: true }) ClaimReward(isDoubler: false);
        else GoToStore();
    }

    void OnDoubleRewardBtnClicked()
    {
        if (mRewardThatCanBeClaimed is { IsAvailable: true }) ClaimReward(isDoubler: true);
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
            // the answer alone may have been lost: the calendar tells what was paid
            if (isSuccess) OnRewardClaimSuccess(reward, paid, isDoubler);
            else
            {
                mIsBusy = false;
                VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
                LoadData(asked: reward);
            }
        });
    }

    /// <param name="paid">Gold in place of what the player has already, and of tokens for a finished hero.</param>
    void OnRewardClaimSuccess(VLCalendarRewardStatus reward, List<Reward> paid, bool isDoubler)
    {
        mClaimedReward = reward;
        m_claimBtn.Node.Active = m_doubleRewardBtn.Node.Active = false;
        FlyToPurse(paid);
        Run(ShowRewardClaimedAnim(isDoubler));
    }

    IEnumerator ShowRewardClaimedAnim(bool isDoubler)
    {
        if (mRewardCardThatCanBeClaimed.IsAlive()) yield return mRewardCardThatCanBeClaimed.Shrink();
        mIsBusy = false;
        mRewardThatCanBeClaimed = null;
        if (isDoubler) HandleDoubleReward();
        LoadData(stamps: true);
    }

    void FlyToPurse(List<Reward> rewards)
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
            uiName = kName,
            uiLocation = kLocation,
            callback = OnDoublerAdCompletedCallback,
        });
    }

    /// <summary>Who left the clip may still watch it; the reward waits for a while.</summary>
    void OnDoublerAdCompletedCallback(AdWatchResponse adWatchResponse)
    {
        if (!this.IsAlive()) return;
        mIsBusy = false;
        if (adWatchResponse.adStatus == AdStatus.SUCCESS) FlyToPurse([.. adWatchResponse.rewards ?? []]);
        else OnDoublerFailed(adWatchResponse.adStatus);
        LoadData();
    }

    static void OnDoublerFailed(AdStatus adStatus)
    {
        if (adStatus == AdStatus.FAILED) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }

    void GoToStore()
    {
        if (DetailsOf(mClaimedReward) is not { RewardElement: { } element } taken) return;
        HideCalenderPopup();
        if (taken.IsPod) Wearing.PutOn(element, _ => { });
        else QZUIManager.Instance.GoToStore(taken.RewardType, element.Id, true);
    }

    void OnNextWeekBtnClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_nextWeekRewardBtn.Node, AudioClipHandler.ClickDefault, () =>
    {
        m_nextWeekRewardBtn.Node.Active = false;
        m_scrollView.ScrollTo(Vector2.UnitX, kReel).With(Ease.InOutSine);
        SetWeekCount(mFirstDay + kRewardsIntendedToShow);
    });

    /// <summary>Reloads when the next day has opened.</summary>
    IEnumerator ShowNextRewardTimer()
    {
        mCountdown.Active = mRewardThatCanBeClaimed is { IsAvailable: false };
        while (mRewardThatCanBeClaimed is { IsAvailable: false, TimeToStart: > 0 })
        {
            var left = TimeSpan.FromSeconds(Days.GetTimeLeftForNextReward(CalendarType.Daily));
            m_nextRewardInTxt.Text = $"{NEXT_REWARD_IN} : {Util.GetTimeDurationString(left, 2)}";
            yield return Wait.AppSeconds(1);
        }
        if (mRewardThatCanBeClaimed is { IsAvailable: true }) yield break;
        mCountdown.Active = false;
        yield return Wait.AppSeconds(kBeforeReload);
        LoadData();
    }

    void Press(Button button, Action act)
    {
        if (!mIsBusy) QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickPositive, act);
    }

    void HideCalenderPopup() => UIManager.Instance.CloseScreen(id);

    static CalendarItemDetails? DetailsOf(VLCalendarRewardStatus? day) => day?.Rewards is [var reward, ..] ? new(reward) : null;
}
