using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds panels, images and figures that a list cuts off, however far it is scrolled.</summary>
static class ListCheck
{
    /// <summary>Share of an image that may be cut off, and share from which the image is outside the list on purpose.</summary>
    const float kMaxLost = 0.03f, kNotShown = 0.9f;

    /// <summary>Elements with a lower opacity are taken to be fading in or out, and aren't checked.</summary>
    const float kMinOpacity = 0.5f;

    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        foreach (var part in parts)
        {
            if (part.InWorld || part.Strength < kMinOpacity) continue;
            var edges = EdgesOf(part.Graphic);
            if (edges.IsEmpty) continue;
            var box = Painter.ToSkia(part.Placing).MapRect(edges);
            if (CutBy(part.Item.Cut, Screen.BoxOf(box)) is not (var list, var share)) continue;
            if (share < kNotShown && part.Graphic.Node.GetAbove<MayCut>() is null) findings.Add(new("cut", part.Graphic.Node, Text: "", list.Node, share, box));
        }
    }

    /// <summary>The list that cuts off too much of the image, and the share that is cut off; null if there is none.</summary>
    static (ScrollView List, float Share)? CutBy(DrawList.Cut? cut, Box picture)
    {
        var counted = picture;
        for (; cut is not null && counted is { Width: > 0, Height: > 0 }; cut = cut.Above)
        {
            var mask = cut.Mask.Node;
            if (mask.Get<ScrollView>() is not { } list)
            {
                // If another mask shows only a part of the image, only that part counts.
                if (mask.Rect is { } window) counted = counted.Within(window.Box);
                continue;
            }
            float share = 1 - counted.AreaWith(list.Reach) / (counted.Width * counted.Height);
            if (share > kMaxLost) return (list, share);
        }
        return null;
    }

    static SKRect EdgesOf(Graphic graphic) => graphic switch
    {
        Panel or Image { Sprite: not null } => PlateCheck.EdgesOf(graphic),
        Skeleton figure => figure.Body,
        _ => SKRect.Empty,
    };
}
