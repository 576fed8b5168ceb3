using Protocol.Rooms;

namespace Client;

/// <summary>The seconds until the next view, in a lifebuoy: those of the room, or its own.</summary>
public sealed class PartyCountdown : Component
{
    const int kUsual = 5;

    [Field] Image m_nextScreenTimer = null!;
    [Field] Label m_nextScreenTimerTxt = null!;

    /// <summary>0: what the room's clock has left.</summary>
    [Field] int mSeconds;

    public Action? Ended { get; set; }

    protected override void OnEnabled()
    {
        int seconds = mSeconds > 0 ? mSeconds : Math.Max(1, (int)MathF.Round(PartyRoom.TimeLeft(Ids.DPG_STATUS) ?? kUsual));
        Tween.StopAll(m_nextScreenTimer.Node);
        m_nextScreenTimer.Fill = 0;
        m_nextScreenTimer.FillTo(1, seconds).With(Ease.Linear);
        Tween.StopAll(m_nextScreenTimerTxt.Node);
        QZ_UtilityClass.ShowCountDownTimer(seconds, m_nextScreenTimerTxt).OnEnd(() => Ended?.Invoke());
    }
}
