/*
 * Lets the player drag one doll and hands each release to the callback from InitializeDoll, which
 * decides whether the doll was put in the right place. Submit locks a doll that was accepted,
 * while a refused one can be dragged again.
 */
namespace QZ_MiniTasks.RussianDoll;

/// <summary>One of the nesting dolls that the player puts into each other.</summary>
public sealed class RD_DollBehaviour : DraggableItem
{
    const float kPulseTime = 1;
    static readonly Color sGrey = new(0.5f, 0.5f, 0.5f);

    [Field] Skeleton SkeletonGraphic = null!;

    Action<RD_DollBehaviour>? CallToDollManager;
    bool mIsSubmitted;

    /// <summary>Place in the order of sizes; 1 is the smallest doll.</summary>
    public int Size { get; private set; }

    protected override bool CanDrag => !mIsSubmitted;

    public void InitializeDoll(Action<RD_DollBehaviour> callback, int size)
    {
        CallToDollManager = callback;
        Size = size;
        SetDollAnimation(RD_DollManager.EvilIdleAnimation, loop: true);
    }

    public void SetDollAnimation(string name, bool loop) => SkeletonGraphic.Play(track: 0, name, loop);

    public void Submit()
    {
        mIsSubmitted = true;
        IsTouchable = false;
    }

    public void ShowHighLightAnim() => SkeletonGraphic.TintTo(sGrey, kPulseTime).Loop(times: -1, LoopKind.Back);

    protected override void PickedUp() => StopHighLightAnim();

    void StopHighLightAnim()
    {
        // The pulse repeats until it is stopped here, and it can be stopped at any shade of grey,
        // so the colour has to be set back to white.
        Tween.StopAll(Node);
        SkeletonGraphic.Color = Color.White;
    }

    protected override void Released(Pointer p) => CallToDollManager?.Invoke(this);
}
