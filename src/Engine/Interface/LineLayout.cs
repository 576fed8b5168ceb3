using System.Numerics;

namespace Engine;

/// <summary>Base class for rows and columns, which place one child after the other.</summary>
public abstract class LineLayout : Layout
{
    private protected abstract bool IsRow { get; }

    public override void Arrange(Rect[] children)
    {
        var inner = Inner;
        var (length, breadth) = ToLine(inner);
        var gap = ToLine(Spacing).Along;
        var taken = gap * (children.Length - 1);
        foreach (var child in children) taken += ToLine(child.WantedSize).Along;
        var free = length - taken;
        var extra = Fill && free > 0 && children.Length > 0 ? free / children.Length : 0;
        var shareBefore = ToLine(ShareOf(Align));
        // Children that grow leave no free space before them.
        var at = extra > 0 ? 0 : free * shareBefore.Along;
        foreach (var child in children)
        {
            var (along, across) = ToLine(child.WantedSize);
            along += extra;
            if (FillsBreadth(child)) across = breadth;
            child.SetSizeInLayout(FromLine(along, across));
            Put(child, FromLine(at, (breadth - across) * shareBefore.Across));
            at += along + gap;
        }
    }

    internal override Vector2 Measure(Rect[] children)
    {
        float along = ToLine(Spacing).Along * Math.Max(0, children.Length - 1);
        float across = 0;
        foreach (var child in children)
        {
            var size = ToLine(child.WantedSize);
            along += size.Along;
            if (!FillsBreadth(child)) across = Math.Max(across, size.Across);
        }
        return FromLine(along, across) + Around;
    }

    bool FillsBreadth(Rect child) => IsRow ? child.StretchesUp : child.StretchesAcross;

    /// <summary>Converts width and height to the lengths along and across the line. <see cref="FromLine"/> does the opposite.</summary>
    (float Along, float Across) ToLine(Vector2 size) => IsRow ? (size.X, size.Y) : (size.Y, size.X);

    Vector2 FromLine(float along, float across) => IsRow ? new(along, across) : new(across, along);
}
