namespace JB_MiniTasks.VendingMachine;

/// <summary>A rack of the vending machine, with its code and content.</summary>
public sealed class VMRackItemHolder : Component
{
    [Field] Label mRackId = null!;
    [Field] Skeleton mSpringAnim = null!;

    public VMRackItem mItemInRack { get; private set; } = null!;

    public void Fill(string code, Template item)
    {
        mRackId.Text = code;
        mItemInRack = item.Make(Node).Get<VMRackItem>()!;
        mItemInRack.Node.Index = 0; // behind the spring
        mSpringAnim.Node.Active = mItemInRack.CanBeVended;
    }

    public void Turn(string clip, bool loop) => mSpringAnim.Play(track: 0, clip, loop);
}
