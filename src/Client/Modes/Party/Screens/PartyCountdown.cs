using Protocol.Rooms;

namespace Client;

/// <summary>Counts down the seconds until the next screen.</summary>
public sealed class PartyCountdown : Component
{
    const int kDefaultSeconds = 5;

    [Field] Image m_nextScreenTimer = null!;
    [Field] Label m_nextScreenTimerTxt = null!;

    /// <summary>Length of the countdown in seconds. If it is 0, the countdown lasts as long as the match's current status.</summary>
    [Field] int mSeconds;

    public Action? Ended { get; set; }

    protected override void OnEnabled()
    {
        int seconds = mSeconds;
        if (seconds <= 0)
        {
            float left = PartyRoom.TimeLeft(Ids.DPG_STATUS) ?? kDefaultSeconds;
            seconds = Math.Max(1, (int)MathF.Round(left));
        }
        Tween.StopAll(m_nextScreenTimer.Node);
        m_nextScreenTimer.Fill = 0;
        m_nextScreenTimer.FillTo(1, seconds).With(Ease.Linear);
        Tween.StopAll(m_nextScreenTimerTxt.Node);
        QZ_UtilityClass.ShowCountDownTimer(seconds, m_nextScreenTimerTxt).OnEnd(() => Ended?.Invoke());
    }
}
