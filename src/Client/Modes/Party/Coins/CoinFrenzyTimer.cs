using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>The seconds that are left to choose a tile; the last ones shake the clock.</summary>
public sealed class CoinFrenzyTimer : Component
{
    const int kLast = 4;

    [Field] Node mTimerPannel = null!, mIcon = null!;
    [Field] Label txtTimer = null!;

    int mShown;

    protected override void OnCreated() => mTimerPannel.Active = false;

    public void SetTimer(int count)
    {
        if (count == mShown) return;
        mShown = count;
        mTimerPannel.Active = count > 0;
        txtTimer.Text = string.Create(CultureInfo.InvariantCulture, $"{count}s");
        if (count is < 1 or > kLast) return;
        mIcon.Shake(10, 0.5f, 12, 90, turn: true);
        if (count == kLast) QZ_SoundManager.Instance.PlayAudioClip("Countdown_Four");
    }

    public void ResetTimer() => SetTimer(0);
}
