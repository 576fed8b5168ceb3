namespace QZ_MiniTasks;

/// <summary>What the controllers of all mini-games have in common.</summary>
public abstract class QZMiniTaskBaseDetails : Component
{
    const float kPulse = 0.5f;
    static readonly Color sGrey = new(0.5f, 0.5f, 0.5f);

    Tween? mActiveTween;

    protected static QZ_MiniTasksManager Host => QZ_MiniTasksManager.mInstance!;

    /// <summary>A wrong move shakes the thing, a right one lets it pulse until it is gone.</summary>
    public void ShowInputFeedback(bool isPositive, Node feedbackObj, Action? OnAnimComplete = null)
    {
        if (!isPositive)
        {
            feedbackObj.Shake(10, 0.5f, 100).OnEnd(() => OnAnimComplete?.Invoke());
            return;
        }
        if (mActiveTween is { IsPlaying: true } || feedbackObj.Get<Graphic>() is not { } graphic) return;
        mActiveTween = graphic.TintTo(sGrey, kPulse).Loop(-1, LoopKind.Back);
    }

    /// <summary>These pulse, once or for good.</summary>
    /// <param name="OnAnimComplete">Once for each of them.</param>
    public void ShowTaskHintAnim(IEnumerable<Graphic> feedbackObj, bool shouldLoop, Action? OnAnimComplete = null)
    {
        foreach (var graphic in feedbackObj) graphic.TintTo(sGrey, kPulse).Loop(shouldLoop ? -1 : 2, LoopKind.Back).OnEnd(() => OnAnimComplete?.Invoke());
    }
}
