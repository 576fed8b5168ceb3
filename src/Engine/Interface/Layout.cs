using System.Numerics;

namespace Engine;

/// <summary>Base class for components that arrange the active children of their node.</summary>
public abstract class Layout : Component
{
    Edges mPadding;
    Vector2 mSpacing;
    Align mAlign;
    bool mReverse, mFill;

    public Edges Padding { get => mPadding; set { mPadding = value; Changed(); } }
    public Vector2 Spacing { get => mSpacing; set { mSpacing = value; Changed(); } }
    public Align Align { get => mAlign; set { mAlign = value; Changed(); } }
    public bool Reverse { get => mReverse; set { mReverse = value; Changed(); } }

    /// <summary>True to divide the free space among the children.</summary>
    public bool Fill { get => mFill; set { mFill = value; Changed(); } }

    public abstract void Arrange(Rect[] children);

    /// <summary>The size that the node needs for its children, padding included.</summary>
    internal virtual Vector2 Measure(Rect[] children) => Node.Rect!.RawSize;

    internal Vector2 WantedSize => Measure(Items());

    internal void ArrangeChildren()
    {
        if (!Enabled) return;
        var items = Items();
        if (mReverse) Array.Reverse(items);
        Arrange(items);
    }

    protected override void OnEnabled() => LayoutPass.Register(this);

    protected override void OnDisabled() => LayoutPass.Unregister(this);

    /// <summary>Requests that the children are arranged again, if this layout is in use.</summary>
    protected void Changed()
    {
        if (Node?.Rect?.Layout == this) LayoutPass.Changed(Node);
    }

    /// <summary>Size of the area inside the padding.</summary>
    private protected Vector2 Inner => Vector2.Max(default, Node.Rect!.RawSize - Around);

    /// <summary>Width and height that the padding takes.</summary>
    private protected Vector2 Around => new(mPadding.Left + mPadding.Right, mPadding.Top + mPadding.Bottom);

    /// <summary>Share of the free space that lies before the children: 0 for left or top, 0.5 for the centre, 1 for right or bottom.</summary>
    private protected static Vector2 ShareOf(Align align)
    {
        // The values of Align are listed in three rows of three.
        int column = (int)align % 3;
        int row = (int)align / 3;
        return new(column * 0.5f, row * 0.5f);
    }

    /// <summary>Moves a child's upper left corner to a point, counted from the upper left corner inside the padding, y down.</summary>
    private protected void Put(Rect child, Vector2 corner)
    {
        var own = Node.Rect!;
        var size = child.RawSize;
        // The child's pivot, counted from the lower left corner of the node, y up.
        var x = mPadding.Left + corner.X + size.X * child.Pivot.X;
        var y = own.RawSize.Y - mPadding.Top - corner.Y - size.Y * (1 - child.Pivot.Y);
        // Places are relative to the parent's pivot.
        child.Place = new Vector2(x, y) - own.RawSize * own.Pivot;
    }

    Rect[] Items()
    {
        var items = new List<Rect>();
        foreach (var child in Node.Children)
        {
            if (child.Active && child.Rect is { } rect && rect.Item is not { Ignore: true }) items.Add(rect);
        }
        return [.. items];
    }
}
