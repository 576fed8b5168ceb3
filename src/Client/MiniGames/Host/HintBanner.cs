using System.Collections;

namespace QZ_MiniTasks;

/// <summary>A banner that unfolds, shows a hint for some time and folds again. A new hint replaces the current one.</summary>
public sealed class HintBanner : Component
{
    const float kOpenScale = 0.9f, kFoldTime = 0.2f, kTypeTime = 0.2f;

    [Field] Label HintText = null!;
    [Field] Sound? m_hintSlideClip;

    Routine? mShowing;

    protected override void OnEnabled() => Node.Scale = new(0, 1);

    /// <summary>Shows a hint after a delay, for some time. Both are in seconds.</summary>
    public void Show(string term, Color color, float delay, float duration)
    {
        Stop(mShowing);
        mShowing = Run(ShowHintText(Texts.Find(term) ?? term, color, delay, duration));
    }

    IEnumerator ShowHintText(string text, Color color, float delay, float duration)
    {
        yield return Wait.Seconds(delay);
        Tween.StopAll(Node);
        HintText.Text = "";
        HintText.Color = color;
        // Uses the second audio source, since the first may still play the sound for a right or wrong tap.
        if (m_hintSlideClip is not null) QZ_SoundManager.Instance.PlayAudioClip(m_hintSlideClip, shouldUseSecondAudioSource: true);
        yield return Node.ScaleTo(kOpenScale, y: null, kFoldTime);
        yield return HintText.TypeTo(text, kTypeTime, scramble: true);
        yield return Wait.Seconds(duration);
        yield return Node.ScaleTo(x: 0, y: null, kFoldTime);
    }
}
