namespace JB_MiniTasks.VendingMachine;

/// <summary>Something in the machine, if only a hole.</summary>
public sealed class VMRackItem : Component
{
    [Field] Skeleton mItemSpine = null!;
    [Field] string m_animName = "";

    /// <summary>Where it looks best in the customer's wish.</summary>
    [Field] float mWishHeight;

    public bool CanBeVended => m_animName is not ("out_of_order" or "crack");
    public float WishHeight => mWishHeight;

    public void SetItemFallAnim()
    {
        Node.Index = int.MaxValue;
        mItemSpine.Play(0, m_animName + "_fall", false);
    }
}
