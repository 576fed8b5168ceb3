/*
 * InitPopup stores the timing and callback, activates the node and starts the fade, after which
 * the node is hidden and the callback runs.
 */
namespace Client;

/// <summary>A short message that fades away by itself.</summary>
public sealed class QZFadingPopup : Component
{
    [Field] FadeGroup m_popupHolder = null!;
    [Field] Label? m_messageTxt;
    [Field] float fadeDelay = 0.3f;
    float fadeDuration;
    Action? onFadeDone;

    public void InitPopup(string message, float fadeDuration, Action? onFadeDone = null, float fadeDelay = 0.3f)
    {
        this.fadeDuration = fadeDuration;
        this.onFadeDone = onFadeDone;
        this.fadeDelay = fadeDelay;
        Node.Active = true;
        SetMessage(message);
        StartAnimation(this.fadeDuration);
    }

    public void SetMessage(string message)
    {
        if (m_messageTxt != null) m_messageTxt.Text = message;
    }

    public void StartAnimation(float fadeDuration)
    {
        // Stops a fade that is still running, so a message that replaces another starts fully
        // opaque.
        ResetUI();
        m_popupHolder.FadeTo(0, fadeDuration).After(fadeDelay).With(Ease.InQuad).OnEnd(() =>
        {
            // Comes first, since the callback may show the next message.
            Node.Active = false;
            // Reads the field only when the fade ends and doesn't clear it, so calling
            // StartAnimation directly runs the callback from the last InitPopup again.
            onFadeDone?.Invoke();
        });
    }

    public void ResetUI()
    {
        Tween.StopAll(m_popupHolder.Node);
        m_popupHolder.Alpha = 1;
    }

    public void StopFadeAndClose()
    {
        ResetUI();
        Node.Active = false;
    }
}
