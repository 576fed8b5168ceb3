namespace QZ_MiniTasks;

/// <summary>Base class for the controllers of all mini-games.</summary>
public abstract class QZMiniTaskBaseDetails : Component
{
    const float kPulseTime = 0.5f;
    static readonly Color sGrey = new(0.5f, 0.5f, 0.5f);

    Tween? mActiveTween;

    protected static QZ_MiniTasksManager Host => QZ_MiniTasksManager.mInstance!;

    /// <summary>Shakes an item after a wrong move. If the feedback is positive, the item pulses instead, until its tweens are stopped.</summary>
    /// <param name="OnAnimComplete">Called after the shake, but not if the item pulses.</param>
    public void ShowInputFeedback(bool isPositive, Node feedbackObj, Action? OnAnimComplete = null)
    {
        if (!isPositive)
        {
            feedbackObj.Shake(strength: 10, time: 0.5f, swings: 100).OnEnd(() => OnAnimComplete?.Invoke());
            return;
        }
        // Only one item pulses at a time.
        if (mActiveTween is { IsPlaying: true } || feedbackObj.Get<Graphic>() is not { } graphic) return;
        mActiveTween = graphic.TintTo(sGrey, kPulseTime).Loop(times: -1, LoopKind.Back);
    }

    /// <summary>Lets graphics pulse, either once or until their tweens are stopped.</summary>
    /// <param name="OnAnimComplete">Called for each graphic at the end of a single pulse.</param>
    public void ShowTaskHintAnim(IEnumerable<Graphic> feedbackObj, bool shouldLoop, Action? OnAnimComplete = null)
    {
        // A single pulse takes two rounds: to grey and back. -1 repeats them without end.
        int rounds = shouldLoop ? -1 : 2;
        foreach (var graphic in feedbackObj) graphic.TintTo(sGrey, kPulseTime).Loop(rounds, LoopKind.Back).OnEnd(() => OnAnimComplete?.Invoke());
    }
}
