namespace QZ_MiniTasks.Candles;

/// <summary>The matchstick with which the player lights the candles. It goes out when the player lets go of it.</summary>
public sealed class CLMatch : DraggableItem
{
    [Field] Skeleton Flame = null!;
    [Field] CLDummyMatchStickAnimator mHint = null!;

    public bool IsMatchStickLit { get; private set; }

    /// <summary>True, so that the head of the match stays under the finger if the player takes the match there.</summary>
    protected override bool KeepsGrip => true;

    protected override void OnEnabled() => PutOut();

    public void Strike(CLMatchStickManager striker)
    {
        IsMatchStickLit = true;
        striker.ShowFlameIgniteAnim(Flame);
        Node.GetAbove<CLGameManager>()!.ShowNextStep();
    }

    protected override void PickedUp() => mHint.StopFirstLitUpAnim();

    protected override void Released(Pointer p) => ResetMatch();

    void ResetMatch()
    {
        PutOut();
        GoBack();
        mHint.StartLitUpAnimation();
    }

    void PutOut()
    {
        IsMatchStickLit = false;
        Flame.Node.Active = false;
        Node.GetAbove<CLGameManager>()!.ShowNextStep();
    }
}
