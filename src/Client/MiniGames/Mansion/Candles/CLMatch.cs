namespace QZ_MiniTasks.Candles;

/// <summary>The match: let go, it goes out.</summary>
public sealed class CLMatch : DraggableItem
{
    [Field] Skeleton Flame = null!;
    [Field] CLDummyMatchStickAnimator mHint = null!;

    public bool IsMatchStickLit { get; private set; }

    /// <summary>Who takes it by its head strikes and lights with that.</summary>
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
