/*
 * Redraws the countdown only when its number changes, and hides the panel at 0.
 */
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the seconds that are left to choose a tile. The clock shakes during the last ones.</summary>
public sealed class CoinFrenzyTimer : Component
{
    const int kLastSeconds = 4;

    [Field] Node mTimerPannel = null!, mIcon = null!;
    [Field] Label txtTimer = null!;

    /// <summary>
    /// Starts at 0, matching the panel that OnCreated hides.
    /// </summary>
    int mShownSeconds;

    protected override void OnCreated() => mTimerPannel.Active = false;

    public void SetTimer(int count)
    {
        if (count == mShownSeconds) return;
        mShownSeconds = count;
        mTimerPannel.Active = count > 0;
        txtTimer.Text = string.Create(CultureInfo.InvariantCulture, $"{count}s");
        // Counts 4 to 1 shake the clock, but only 4 starts the clip, so a jump from 5 to 3 stays
        // silent.
        if (count is < 1 or > kLastSeconds) return;
        mIcon.Shake(strength: 10, time: 0.5f, swings: 12, randomness: 90, turn: true);
        if (count == kLastSeconds) QZ_SoundManager.Instance.PlayAudioClip("Countdown_Four");
    }

    public void ResetTimer() => SetTimer(0);
}
