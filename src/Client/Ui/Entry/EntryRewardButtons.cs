/*
 * Keeps the reward buttons of the entry screen up to date and opens what they offer. From the
 * first frame on, the gift markers and the spin count are read again at a fixed interval, while
 * the gold button is checked at the start and whenever the availability of ads changes. Taps go
 * through QZ_EntryScreen.Press, which receives the action to run.
 */
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>The reward buttons of the entry screen: the daily gift, the lucky spinner, and gold for a video ad.</summary>
public sealed class EntryRewardButtons : Component
{
    const float kUpdateInterval = 1;

    [Field] Button m_calenderRewardBtn = null!;
    /// <summary>Shown while today's gift can be claimed.</summary>
    [Field] Node mGiftWaits = null!;
    /// <summary>Shown while no gift can be claimed.</summary>
    [Field] Node mGiftTaken = null!;
    [Field] Button m_spinRewardBtn = null!;
    [Field] Node m_SpinCountBg = null!;
    [Field] Label txtSpinCount = null!;
    [Field] Button m_GetGoldBtn = null!;

    protected override void OnCreated()
    {
        m_calenderRewardBtn.Tapped += OnCalenderRewardBtnTapped;
        m_spinRewardBtn.Tapped += OnSpinRewardBtnTapped;
        m_GetGoldBtn.Tapped += OnGetGoldBtnTapped;
    }

    /// <summary>
    /// The event is static and outlives this component, so each subscription needs its removal in
    /// OnDisabled; otherwise a closed screen would still be called.
    /// </summary>
    protected override void OnEnabled() => AdEventCallbacks.OnAdAvailable += OnAdAvailable;

    protected override void OnDisabled() => AdEventCallbacks.OnAdAvailable -= OnAdAvailable;

    protected override void OnFirstFrame()
    {
        m_calenderRewardBtn.Node.Active = GameSettingsManager.ConfigDetails.ShowDailyLogin;
        // Hidden first, because SetSpinCount changes nothing while there is no spinner data.
        m_SpinCountBg.Active = false;
        UpdateRewards();
        // The scheduled calls begin one interval later, so the direct call above fills the first
        // second. Repeating it shows a gift that becomes claimable while the screen is open.
        Schedule(UpdateRewards, kUpdateInterval, kUpdateInterval);
        SetGoldBtnState();
    }

    void UpdateRewards()
    {
        mGiftWaits.Active = DailyGift.IsWaiting;
        mGiftTaken.Active = !DailyGift.IsWaiting;
        SetSpinCount();
    }

    public void SetSpinCount()
    {
        if (GameManager.GetInstance().GetSpinner(force: false)?.CurrentSpinStatus.GetCurrentSpinInfo() is not { } spins) return;
        // With 3 spins in total and 1 used, the badge shows 2; with all 3 used it is hidden.
        int left = spins.Total - spins.Used;
        m_SpinCountBg.Active = left > 0;
        txtSpinCount.Text = left.ToString(CultureInfo.InvariantCulture);
    }

    public void OnCalenderRewardBtnTapped() => QZ_EntryScreen.Press(m_calenderRewardBtn, () => QZPopUpManager.Instance?.ShowCalenderPopup());

    public void OnSpinRewardBtnTapped() => QZ_EntryScreen.Press(m_spinRewardBtn, () =>
    {
        QZ_EntryScreen.LogClick("Daily Spinner");
        // The click is heard after the animation of the press. With `playSound`, it would be heard at the start.
        QZ_SoundManager.Instance.PlayButtonClickClip();
        QZPopUpManager.Instance?.ShowSpinPopup();
    }, playSound: false);

    public void OnGetGoldBtnTapped() => QZ_EntryScreen.Press(m_GetGoldBtn, () =>
        GoldRequestHandler.Instance.OnGetGoldActionBtnTapped(CoinSource.Ads, AdPlacementIds.HomeScreen, amountNeeded: 0, ScreenId.HomeScreenId.name));

    /// <summary>
    /// The arguments are ignored, since the event may concern another format; the state for a video
    /// on the home screen is asked for anew.
    /// </summary>
    void OnAdAvailable(AdFormatType format, string provider, bool isAvailable) => SetGoldBtnState();

    void SetGoldBtnState()
    {
        m_GetGoldBtn.Interactable = AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, AdPlacementIds.HomeScreen);
        // Follows the value set above, so the button is grey exactly when it can't be tapped.
        QZ_UtilityClass.SetGrayScale(!m_GetGoldBtn.Interactable, m_GetGoldBtn.Node, includeChildren: true);
    }
}
