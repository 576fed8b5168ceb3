namespace JB_MiniTasks.VendingMachine;

/// <summary>Content of a rack: an item, or a defect such as broken glass.</summary>
public sealed class VMRackItem : Component
{
    [Field] Skeleton mItemSpine = null!;
    [Field] string m_animName = "";

    /// <summary>Vertical offset of the item in the customer's speech bubble.</summary>
    [Field] float mWishHeight;

    public bool CanBeVended => m_animName is not ("out_of_order" or "crack");
    public float HeightInBubble => mWishHeight;

    public void SetItemFallAnim()
    {
        // Draws the item in front of the spring that has held it.
        Node.Index = int.MaxValue;
        mItemSpine.Play(track: 0, m_animName + "_fall", loop: false);
    }
}
