using System.Collections;

namespace QZ_MiniTasks;

/// <summary>A strip that unfolds, says one thing and folds again. The newest word counts.</summary>
public sealed class HintBanner : Component
{
    const float kOpen = 0.9f, kUnfolds = 0.2f, kTypes = 0.2f;

    [Field] Label HintText = null!;
    [Field] Sound? m_hintSlideClip;

    Routine? mShowing;

    protected override void OnEnabled() => Node.Scale = new(0, 1);

    public void Show(string term, Color color, float delay, float stay)
    {
        Stop(mShowing);
        mShowing = Run(ShowHintText(Texts.Find(term) ?? term, color, delay, stay));
    }

    IEnumerator ShowHintText(string text, Color color, float delay, float stay)
    {
        yield return Wait.Seconds(delay);
        Tween.StopAll(Node);
        HintText.Text = "";
        HintText.Color = color;
        // the first source may still tell what the tap was worth
        if (m_hintSlideClip is not null) QZ_SoundManager.Instance.PlayAudioClip(m_hintSlideClip, true);
        yield return Node.ScaleTo(kOpen, null, kUnfolds);
        yield return HintText.TypeTo(text, kTypes, scramble: true);
        yield return Wait.Seconds(stay);
        yield return Node.ScaleTo(0, null, kUnfolds);
    }
}
