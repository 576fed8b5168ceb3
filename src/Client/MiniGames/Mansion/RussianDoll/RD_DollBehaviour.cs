namespace QZ_MiniTasks.RussianDoll;

/// <summary>One of the dolls.</summary>
public sealed class RD_DollBehaviour : DraggableItem
{
    const float kPulse = 1;
    static readonly Color sGrey = new(0.5f, 0.5f, 0.5f);

    [Field] Skeleton SkeletonGraphic = null!;

    Action<RD_DollBehaviour>? CallToDollManager;
    bool mIsSubmitted;

    /// <summary>1 is the smallest.</summary>
    public int Size { get; private set; }

    protected override bool CanDrag => !mIsSubmitted;

    public void InitializeDoll(Action<RD_DollBehaviour> callback, int size)
    {
        (CallToDollManager, Size) = (callback, size);
        SetDollAnimation(RD_DollManager.EvilIdleAnimation, true);
    }

    public void SetDollAnimation(string name, bool loop) => SkeletonGraphic.Play(0, name, loop);

    public void Submit()
    {
        mIsSubmitted = true;
        IsTouchable = false;
    }

    public void ShowHighLightAnim() => SkeletonGraphic.TintTo(sGrey, kPulse).Loop(-1, LoopKind.Back);

    protected override void PickedUp() => StopHighLightAnim();

    void StopHighLightAnim()
    {
        Tween.StopAll(Node);
        SkeletonGraphic.Color = Color.White;
    }

    protected override void Released(Pointer p) => CallToDollManager?.Invoke(this);
}
