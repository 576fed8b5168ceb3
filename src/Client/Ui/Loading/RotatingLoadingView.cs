/*
 * Spins the loading image in steps of one full turn, -360 degrees at linear speed, each loop
 * adding to the last.
 */
namespace Client;

/// <summary>A loading image that rotates.</summary>
public sealed class RotatingLoadingView : BaseLoadingView
{
    protected override Tween GetAnimationSequence() => loadingImg.Node.TurnTo(-360, tweenDuration, wholeTurns: true);

    protected override void SetLoops(Tween sequence) => sequence.With(Ease.Linear).Loop(numLoops, LoopKind.Add);
}
