/*
 * Runs an animation for as long as the view is enabled. Each time it is enabled, it gets a tween
 * from the subclass, sets its loops and keeps it, so that disabling can stop it.
 */
namespace Client;

/// <summary>Base class for images that are animated while something loads.</summary>
public abstract class BaseLoadingView : Component
{
    [Field] protected Image loadingImg = null!;
    [Field] protected float tweenDuration = 1;
    [Field] protected int fromValue;
    [Field] protected int toValue = 1;
    [Field] protected int numLoops = -1;
    Tween? animSequence;

    protected override void OnEnabled()
    {
        animSequence = GetAnimationSequence();
        SetLoops(animSequence);
    }

    protected override void OnDisabled() => KillSequence();

    /// <summary>
    /// Called at each enabling, after the earlier tween has been stopped.
    /// </summary>
    protected abstract Tween GetAnimationSequence();

    protected virtual void SetLoops(Tween sequence) => sequence.Loop(numLoops);

    protected virtual void KillSequence() => animSequence?.Stop();
}
