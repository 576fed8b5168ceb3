using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The seconds until the next view, in a lifebuoy: those of the room, or its own.</summary>
public sealed class PartyCountdown : Component
{
    const int kLast = 3;

    [Field] Image m_nextScreenTimer = null!;
    [Field] Label m_nextScreenTimerTxt = null!;

    /// <summary>Counted here; 0: by the room's clock.</summary>
    [Field] float mSeconds;

    float mPassed;
    int mShown = -1;

    public Action? Ended { get; set; }

    protected override void OnFrame()
    {
        bool wasOver = mSeconds > 0 && mPassed >= mSeconds;
        mPassed += Clock.Delta;
        float left = mSeconds > 0 ? Math.Max(0, mSeconds - mPassed) : PartyRoom.TimeLeft(Ids.DPG_STATUS) ?? 0;
        m_nextScreenTimer.Fill = 1 - (mSeconds > 0 ? left / mSeconds : PartyRoom.ShareLeft(Ids.DPG_STATUS));
        int seconds = (int)MathF.Ceiling(left);
        if (mSeconds > 0 && !wasOver && mPassed >= mSeconds) Safely.Call(Ended);
        if (seconds == mShown) return;
        mShown = seconds;
        m_nextScreenTimerTxt.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
        if (seconds is > 0 and <= kLast) QZ_SoundManager.Instance.PlayAudioClip("Count_Tick");
    }
}
