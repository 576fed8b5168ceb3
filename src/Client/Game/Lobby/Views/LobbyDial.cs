/*
 * Runs a linear tween from the given seconds down to zero, which feeds Show with the time left and
 * calls Hide at the end. StartTimer may be called again during a countdown: it replaces the tween
 * but doesn't repeat the opening animation.
 */
using System.Globalization;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The countdown to the match: a ring with the seconds that are left.</summary>
public sealed class LobbyDial : Component
{
    const float kStartScale = 0.6f, kGrowTime = 0.3f, kTickScale = 1.35f, kTickTime = 0.25f;

    [Field] Label timerTxt = null!;
    [Field] Label mNumber = null!;
    [Field] Node timerContainer = null!;
    [Field] Image mRing = null!;
    [Field] Sound mTick = null!;

    Tween? strTextTween;
    int mShownSeconds;

    public void StartTimer(float startSeconds)
    {
        strTextTween?.Stop();
        if (!timerContainer.Active)
        {
            timerContainer.Active = true;
            timerContainer.Scale = new(kStartScale);
            timerContainer.ScaleTo(1, 1, kGrowTime).With(Ease.OutBack);
            // Show never displays 0, so the first number of a newly opened dial always counts as a
            // change and ticks.
            mShownSeconds = 0;
        }
        timerTxt.Text = START_MATCH_COUNTER.ToUpperInvariant();
        // With 4.5 seconds, full is 5: the ring starts at 0.9 and the number at 5.
        float full = MathF.Ceiling(startSeconds);
        strTextTween = Tween.Value(this, from: startSeconds, to: 0, time: startSeconds, left => Show(left, full)).With(Ease.Linear).OnEnd(Hide);
        Show(startSeconds, full);
    }

    void Show(float left, float full)
    {
        mRing.Fill = left / full;
        int number = Math.Max(1, (int)MathF.Ceiling(left));
        // The tween reports fractions of a second, but sound and bounce belong to whole numbers.
        if (number == mShownSeconds) return;
        mShownSeconds = number;
        mNumber.Text = number.ToString(CultureInfo.InvariantCulture);
        mNumber.Node.Scale = new(kTickScale);
        mNumber.Node.ScaleTo(1, 1, kTickTime);
        QZ_SoundManager.Instance.PlayAudioClip(mTick, shouldUseSecondAudioSource: true);
    }

    /// <summary>Stops the countdown and hides it.</summary>
    public void Hide()
    {
        strTextTween?.Stop();
        strTextTween = null;
        timerContainer.Active = false;
    }
}
