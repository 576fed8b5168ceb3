using System.Globalization;
using VelMora.Core;

namespace Client;

/// <summary>Button to unlock an item by watching several video ads. Shows how many ads the player has watched, and when these expire.</summary>
public sealed class UnlockButtonView : Component
{
    const int kShownUnits = 3;

    /// <summary>A year, in seconds. If more time is left, the watched ads count as never expiring, and no time is shown.</summary>
    const long kLongestCountdown = 365 * 86400;

    [Field] Button btn = null!;
    [Field] Label m_infoTxt = null!;
    [Field] Label m_claimTxt = null!;
    [Field] Label m_progressTxt = null!;
    [Field] Label m_expiryTimeTxt = null!;
    [Field] Slider progressBar = null!;
    [Field] string timeformate = "{0} : {1}";

    Action? m_btnClick;
    GameTimer? m_timer;
    string m_itemId = "";

    public bool Interactable { set => btn.Interactable = value; }

    protected override void OnCreated() => btn.Tapped += OnBtnTap;
    protected override void OnDestroyed() => m_timer?.UnSubscribeFromTimerTickEvent(OnTimerTick);

    public void Init(string infoTxt, int currrentCount, int target, GameTimer? timer, string itemId, Action btnClick)
    {
        m_timer?.UnSubscribeFromTimerTickEvent(OnTimerTick);
        m_timer = timer;
        m_itemId = itemId;
        m_btnClick = btnClick;
        m_timer?.SubscribeToTimerTickEvent(OnTimerTick);
        m_infoTxt.Text = infoTxt;
        UpdateProgressInfo(currrentCount, target);
        SetRentalTimer();
    }

    public void UpdateProgressInfo(int currrentCount, int target)
    {
        bool isFull = currrentCount >= target;
        m_progressTxt.Text = isFull ? ScriptLocalization.Get("FULL") : string.Create(CultureInfo.InvariantCulture, $"{currrentCount}/{target}");
        m_infoTxt.Node.Active = !isFull;
        m_claimTxt.Node.Active = isFull;
        progressBar.Value = isFull ? 1 : currrentCount / (float)target;
    }

    /// <summary>Shows when the watched ads expire.</summary>
    void SetRentalTimer()
    {
        if (m_timer is not { TimeRemaining: > 0 and < kLongestCountdown })
        {
            m_expiryTimeTxt.Text = "";
            return;
        }
        string timeLeft = Util.GetTimeDurationString(TimeSpan.FromSeconds(m_timer.TimeRemaining), kShownUnits);
        m_expiryTimeTxt.Text = string.Format(CultureInfo.InvariantCulture, timeformate, QZ_UI_Screen_Strings.RESET.ToUpperInvariant(), timeLeft);
    }

    void OnTimerTick()
    {
        SetRentalTimer();
        if (m_timer is not { TimeRemaining: > 0 }) GameActionManager.CustomizationUIAction.OnUnlockAdsTimerExpired?.Invoke(m_itemId);
    }

    void OnBtnTap() => m_btnClick?.Invoke();
}
