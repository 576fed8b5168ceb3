namespace Client;

/// <summary>One of the news at the left edge: stays for a moment and goes by itself.</summary>
public abstract class RoundToast : Component
{
    const float kSlide = 0.5f, kAway = -520, kFade = 1, Lifetime = 3;

    [Field] FadeGroup mCanvasGroup = null!;

    Action? OnDestroyedCallback;

    public void Slide(float height, Action callback)
    {
        OnDestroyedCallback = callback;
        Node.Position = new(kAway, height);
        Node.MoveTo(0, null, kSlide).With(Ease.OutBack);
        mCanvasGroup.FadeTo(0, kFade).After(Lifetime).OnEnd(DestroyStatus);
    }

    void DestroyStatus()
    {
        OnDestroyedCallback?.Invoke();
        Node.Destroy();
    }
}
