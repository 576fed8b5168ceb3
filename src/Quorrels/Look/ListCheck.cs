using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds what a list cuts off for good: no scrolling brings it into view.</summary>
static class ListCheck
{
    /// <summary>So much of a picture nobody misses; what is nearly gone is not meant to be seen.</summary>
    const float kMostLost = 0.03f, kAside = 0.9f;

    /// <summary>What is fainter is on its way in or out.</summary>
    const float kFaint = 0.5f;

    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        foreach (var part in parts)
        {
            if (part.InWorld || part.Strength < kFaint || EdgesOf(part.Graphic) is not { IsEmpty: false } edges) continue;
            var box = Painter.ToSkia(part.Placing).MapRect(edges);
            if (CutBy(part.Item.Cut, Screen.BoxOf(box)) is (var list, < kAside and var share) && part.Graphic.Node.GetAbove<MayCut>() is null)
                findings.Add(new("cut", part.Graphic.Node, "", list.Node, share, box));
        }
    }

    /// <summary>The list that takes something of the picture, and how much.</summary>
    static (ScrollView List, float Share)? CutBy(DrawList.Cut? cut, Box picture)
    {
        for (; cut is { IsInsideOut: false } && picture is { Width: > 0, Height: > 0 }; cut = cut.Above)
        {
            var mask = cut.Mask.Node;
            if (mask.Get<ScrollView>() is { } list && 1 - picture.AreaWith(list.Reach) / (picture.Width * picture.Height) is > kMostLost and var share)
                return (list, share);
            // what a window of its own shows of it is all that is meant
            if (mask.Get<ScrollView>() is null && mask.Rect is { } window) picture = picture.Within(window.Box);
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
