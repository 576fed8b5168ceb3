using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Position and size of an interface node in its parent.</summary>
public class Rect
{
    Vector2 mAnchorMin = new(0.5f), mAnchorMax = new(0.5f), mPivot = new(0.5f);
    Vector2 mPosition, mSizeDelta;
    Vector2 mSize;
    Vector2? mOwnDelta; // the size delta as it was before a layout changed it
    bool mSizeKnown;
    int mScreenVersion;

    internal Rect(Node? node = null) => Node = node;

    internal Node? Node { get; }

    /// <summary>A rectangle that fills the parent, for nodes of the interface that have none of their own.</summary>
    internal static Rect Filling { get; } = new() { AnchorMin = Vector2.Zero, AnchorMax = Vector2.One };

    public Vector2 AnchorMin { get => mAnchorMin; set { if (mAnchorMin != value) { mAnchorMin = value; Resized(); } } }
    public Vector2 AnchorMax { get => mAnchorMax; set { if (mAnchorMax != value) { mAnchorMax = value; Resized(); } } }
    public Vector2 Pivot { get => mPivot; set { mPivot = value; Node?.PlaceChanged(); } }

    /// <summary>Position of the lower left corner relative to <see cref="AnchorMin"/>.</summary>
    public Vector2 OffsetMin
    {
        get { Settle(); return mPosition - mSizeDelta * mPivot; }
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>Position of the upper right corner relative to <see cref="AnchorMax"/>.</summary>
    public Vector2 OffsetMax
    {
        get { Settle(); return mPosition + mSizeDelta * (Vector2.One - mPivot); }
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>Position of the pivot relative to the anchor.</summary>
    public Vector2 Position { get { Settle(); return mPosition; } set { Settle(); mPosition = value; Node?.PlaceChanged(); } }

    /// <summary>How much larger the node is than the area between its anchors.</summary>
    public Vector2 SizeDelta { get { Settle(); return mSizeDelta; } set { mOwnDelta = null; SetDelta(value); } }

    public Vector2 Size
    {
        get { Settle(); return RawSize; }
        set => SizeDelta = value - AnchoredSize;
    }

    /// <summary>The smallest upright box around the node, in canvas coordinates, or in those of the world if the canvas lies there.</summary>
    public Box Box
    {
        get
        {
            var size = Size;
            if (Node == null) return new Box(-size.X * mPivot.X, -size.Y * mPivot.Y, size.X, size.Y);
            var low = -size * mPivot;
            var high = low + size;
            Span<Vector2> corners = [Node.ToWorld(low), Node.ToWorld(new(low.X, high.Y)), Node.ToWorld(high), Node.ToWorld(new(high.X, low.Y))];
            var min = corners[0];
            var max = corners[0];
            foreach (var corner in corners)
            {
                min = Vector2.Min(min, corner);
                max = Vector2.Max(max, corner);
            }
            return Box.Between(min, max);
        }
    }

    /// <summary>Position of the pivot relative to the parent's pivot. This is the <see cref="Node.Position"/> of a node in the interface.</summary>
    internal Vector2 Place
    {
        get { Settle(); return RawPlace; }
        set { Settle(); mPosition += value - RawPlace; Node?.PlaceChanged(); }
    }

    /// <summary>The size without updating layouts first, for use while they are being updated.</summary>
    internal Vector2 RawSize
    {
        get
        {
            if (mSizeKnown && mScreenVersion == Screen.Version) return mSize;
            mSize = AnchoredSize + mSizeDelta;
            mScreenVersion = Screen.Version;
            mSizeKnown = true;
            return mSize;
        }
    }

    internal Vector2 RawPlace
    {
        get
        {
            var anchor = mAnchorMin + (mAnchorMax - mAnchorMin) * mPivot;
            return ParentSize * (anchor - ParentPivot) + mPosition;
        }
    }

    /// <summary>The size that the node would have without the layout of its parent, but at least <see cref="LayoutItem.MinSize"/>.</summary>
    internal Vector2 WantedSize
    {
        get
        {
            var ownSize = AnchoredSize + (mOwnDelta ?? mSizeDelta);
            var minSize = Item?.MinSize ?? default;
            return Vector2.Max(ownSize, minSize);
        }
    }

    /// <summary>The enabled layout of this node.</summary>
    internal Layout? Layout { get; set; }

    /// <summary>The enabled layout item of this node.</summary>
    internal LayoutItem? Item { get; set; }

    /// <summary>True while the node waits for the layout pass.</summary>
    internal bool IsWaiting { get; set; }

    internal bool StretchesAcross => mAnchorMin.X != mAnchorMax.X;
    internal bool StretchesUp => mAnchorMin.Y != mAnchorMax.Y;

    Rect? Above => Node?.Parent?.Rect;

    Vector2 ParentSize
    {
        get
        {
            if (Above is { } above) return above.RawSize;
            return IsInWorld ? default : Screen.Size;
        }
    }

    /// <summary>Size of the area between the anchors.</summary>
    Vector2 AnchoredSize => ParentSize * (mAnchorMax - mAnchorMin);

    Vector2 ParentPivot => Above?.mPivot ?? default;
    bool IsInWorld => Node?.Get<Canvas>() is { InWorld: true };

    /// <summary>
    /// Reads a rectangle from a template: "center [X Y] WIDTH HEIGHT", "stretch [LEFT RIGHT TOP BOTTOM]", "wide-top LEFT RIGHT Y HEIGHT",
    /// "tall-left TOP BOTTOM X WIDTH" or, in a layout, "WIDTH HEIGHT". Null if the text has another form.
    /// </summary>
    /// <remarks>
    /// Numbers in brackets can be left out. Besides "center", "top" and "left", there are the other edges and the corners, such as "top-left". LEFT, RIGHT,
    /// TOP and BOTTOM are distances from the edges of the parent. X and Y lead from the anchor to the pivot, y up.
    /// </remarks>
    public static Rect? Parse(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0) return null;
        var word = char.IsAsciiLetter(parts[0][0]) ? parts[0].ToLowerInvariant() : "";
        var firstNumber = word == "" ? 0 : 1;
        var numbers = new float[parts.Length - firstNumber];
        for (var i = 0; i < numbers.Length; i++)
        {
            if (!float.TryParse(parts[firstNumber + i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i])) return null;
        }
        var rect = new Rect();
        return rect.Read(word, numbers) ? rect : null;
    }

    /// <summary>Copies anchors, pivot, position and size from another rectangle.</summary>
    internal void CopyFrom(Rect other)
    {
        mAnchorMin = other.mAnchorMin;
        mAnchorMax = other.mAnchorMax;
        mPivot = other.mPivot;
        mPosition = other.mPosition;
        mSizeDelta = other.mSizeDelta;
        mOwnDelta = other.mOwnDelta;
        Resized();
    }

    /// <summary>Sets the size that the parent's layout gives to the node, whose own size is remembered.</summary>
    internal void SetSizeInLayout(Vector2 size)
    {
        mOwnDelta ??= mSizeDelta;
        SetDelta(size - AnchoredSize);
    }

    /// <summary>Must be called when the size may have changed: by the node's own values, the parent's size or a new parent.</summary>
    internal void Resized()
    {
        if (Node == null) return;
        mSizeKnown = false;
        Node.PlaceChanged();
        LayoutPass.Changed(Node);
        foreach (var child in Node.Children)
        {
            if (child.Rect is { } below && (below.StretchesAcross || below.StretchesUp)) below.Resized();
        }
    }

    bool Read(string word, float[] n)
    {
        if (word == "")
        {
            // Without an anchor there can only be a size, for a node whose place a layout decides.
            if (n is not [var width, var height]) return false;
            mSizeDelta = new(width, height);
            return true;
        }
        if (word == "stretch")
        {
            if (n.Length is not (0 or 4)) return false;
            mAnchorMin = Vector2.Zero;
            mAnchorMax = Vector2.One;
            if (n is [var left, var right, var top, var bottom]) SetOffsets(new(left, bottom), new(-right, -top));
            return true;
        }
        if (word.StartsWith("wide-", StringComparison.Ordinal))
        {
            // There are only "wide-top", "wide-center" and "wide-bottom".
            if (n is not [var left, var right, var y, var height] || PointOf(word[5..]) is not { X: 0.5f } point) return false;
            mAnchorMin = new(0, point.Y);
            mAnchorMax = new(1, point.Y);
            mPivot = point;
            var (x, widthDelta) = BetweenEdges(left, right);
            mPosition = new(x, y);
            mSizeDelta = new(widthDelta, height);
            return true;
        }
        if (word.StartsWith("tall-", StringComparison.Ordinal))
        {
            // There are only "tall-left", "tall-center" and "tall-right".
            if (n is not [var top, var bottom, var x, var width] || PointOf(word[5..]) is not { Y: 0.5f } point) return false;
            mAnchorMin = new(point.X, 0);
            mAnchorMax = new(point.X, 1);
            mPivot = point;
            var (y, heightDelta) = BetweenEdges(bottom, top);
            mPosition = new(x, y);
            mSizeDelta = new(width, heightDelta);
            return true;
        }
        if (n.Length is not (2 or 4) || PointOf(word) is not { } anchor) return false;
        mAnchorMin = mAnchorMax = mPivot = anchor;
        if (n.Length == 4) mPosition = new(n[0], n[1]);
        mSizeDelta = new(n[^2], n[^1]);
        return true;
    }

    /// <summary>
    /// Position and size delta, on one axis, of a node that keeps these distances from the lower and upper edge of its parent and has its pivot in the middle.
    /// </summary>
    static (float Position, float SizeDelta) BetweenEdges(float low, float high) => ((low - high) / 2, -low - high);

    static Vector2? PointOf(string word) => word switch
    {
        "center" => new(0.5f, 0.5f),
        "top" => new(0.5f, 1),
        "bottom" => new(0.5f, 0),
        "left" => new(0, 0.5f),
        "right" => new(1, 0.5f),
        "top-left" => new(0, 1),
        "top-right" => new(1, 1),
        "bottom-left" => new(0, 0),
        "bottom-right" => new(1, 0),
        _ => null,
    };

    void SetOffsets(Vector2 min, Vector2 max)
    {
        mPosition = min + (max - min) * mPivot;
        // SizeDelta announces only a new size.
        Node?.PlaceChanged();
        SizeDelta = max - min;
    }

    void SetDelta(Vector2 value)
    {
        if (mSizeDelta == value) return;
        mSizeDelta = value;
        Resized();
    }

    void Settle()
    {
        if (LayoutPass.IsPending) LayoutPass.Finish();
    }
}
