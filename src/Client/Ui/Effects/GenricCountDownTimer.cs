using System.Globalization;
namespace Client;

/// <summary>Shows the remaining time of a timer, such as that for the pet's next gift.</summary>
public sealed class GenricCountDownTimer : Component
{
    /// <summary>Number of time units that are shown, such as days, hours and minutes.</summary>
    const int kTimeParts = 3;

    [Field] Label m_expiryTimeTxt = null!;
    /// <summary>
    /// If true, shows only the time, in as many units as <see cref="SetTimer"/> asks for. Otherwise shows "ENDS IN" and the time in three units.
    /// </summary>
    [Field] bool m_isRewardType;
    [Field] string timeformate = "{0} : <color=#FFEC00>{1}</color>";
    int requiredSectionCount = kTimeParts;
    GameTimer? m_timer;

    protected override void OnDisabled() => m_timer?.UnSubscribeFromTimerTickEvent(SetRentalTimer);

    public void SetTimer(GameTimer? timer, int requiredSectionCount = kTimeParts)
    {
        m_timer?.UnSubscribeFromTimerTickEvent(SetRentalTimer);
        m_timer = timer;
        this.requiredSectionCount = requiredSectionCount;
        m_timer?.SubscribeToTimerTickEvent(SetRentalTimer);
        if (m_timer != null) SetRentalTimer();
    }

    /// <summary>Shows the time that is left, or nothing once the timer has ended.</summary>
    void SetRentalTimer()
    {
        if (!m_expiryTimeTxt.IsAlive()) return;
        if (m_timer is not { TimeRemaining: > 0 }) m_expiryTimeTxt.Text = "";
        else if (m_isRewardType) m_expiryTimeTxt.Text = FormatTimeLeft(requiredSectionCount);
        else m_expiryTimeTxt.Text = string.Format(CultureInfo.InvariantCulture, timeformate, ScriptLocalization.Get("ENDS IN"), FormatTimeLeft(kTimeParts));
    }

    string FormatTimeLeft(int sections) => Util.GetTimeDurationString(TimeSpan.FromSeconds(m_timer!.TimeRemaining), sections);
}
