namespace Client;

/// <summary>Base class for a short message at the left edge, which disappears by itself.</summary>
public abstract class RoundToast : Component
{
    const float kSlideTime = 0.5f, kHiddenX = -520, kFadeTime = 1, Lifetime = 3;

    [Field] FadeGroup mCanvasGroup = null!;

    Action? OnDestroyedCallback;

    public void Slide(float height, Action callback)
    {
        OnDestroyedCallback = callback;
        Node.Position = new(kHiddenX, height);
        Node.MoveTo(0, y: null, kSlideTime).With(Ease.OutBack);
        mCanvasGroup.FadeTo(0, kFadeTime).After(Lifetime).OnEnd(DestroyStatus);
    }

    void DestroyStatus()
    {
        OnDestroyedCallback?.Invoke();
        Node.Destroy();
    }
}
