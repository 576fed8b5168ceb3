using System.Numerics;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds buttons on which a tap goes to somebody else.</summary>
static class ButtonCheck
{
    /// <summary>Points tried along each side.</summary>
    const int kTries = 3;

    /// <summary>So much of a button's reach another one may take, and so much may hang over the edge of the window.</summary>
    const float kMostTaken = 0.25f, kMostOutside = 0.3f, kAside = 0.9f;

    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        var shown = parts.Where(part => !part.InWorld && part.Strength > 0.1f).Select(part => part.Graphic.Node).ToHashSet();
        foreach (var node in Elements.Visible())
        {
            // one as large as the window closes what lies on it
            if (node.Rect is null || !IsButton(node) || !IsShown(node, shown) || Screen.IsFilledBy(node.Rect.Box)) continue;
            var box = Painter.ToSkia(Renderer.Place.ToPixels).MapRect(ReachOf(node));
            if (WordCheck.Scrolls(node)) continue;
            if (WordCheck.Outside(box) is > kMostOutside and var share)
            {
                if (share < kAside) findings.Add(new("outside", node, "", null, share, box));
                continue;
            }
            if (Taker(node) is { Share: > 0 } taken) findings.Add(new("taken", node, "", taken.By, taken.Share, box));
        }
    }

    static bool IsButton(Node node) => FadeGroup.IsTouchable(node) && FadeGroup.IsInteractable(node) && node.ComponentList.Exists(TakesTaps);

    static bool TakesTaps(Component component) => component.IsLive && component switch
    {
        Button button => button is { Interactable: true, Touchable: true },
        Toggle toggle => toggle.Interactable,
        Touch touch => touch.Interactable && (touch.Tapped != null || touch.Pressed != null),
        TapArea or InputField => true,
        _ => false,
    };

    static bool IsShown(Node node, HashSet<Node> shown) => shown.Contains(node) || node.Below.Any(shown.Contains);

    static SKRect ReachOf(Node node)
    {
        var box = node.Rect!.Box;
        if (node.Get<Touch>() is { IsLive: true } touch)
        {
            var middle = node.ToWorld(touch.Offset);
            var half = (touch.Radius > 0 ? new Vector2(touch.Radius) : touch.Size / 2) * Vector2.Abs(node.WorldScale);
            box = new(middle.X - half.X, middle.Y - half.Y, half.X * 2, half.Y * 2);
        }
        return new(box.X, box.Y, box.X + box.Width, box.Y + box.Height);
    }

    /// <summary>Who takes the middle, or a good part of the whole; a share of 0: nobody does.</summary>
    static (Node? By, float Share) Taker(Node node)
    {
        var reach = ReachOf(node);
        var others = new List<Node?>();
        bool isMiddleTaken = false;
        for (int i = 0; i < kTries * kTries; i++)
        {
            var at = new Vector2(reach.Left + reach.Width * (i % kTries + .5f) / kTries, reach.Top + reach.Height * (i / kTries + .5f) / kTries);
            var hit = PointerTarget.InInterface(at);
            var taker = PointerTarget.Above(hit, Callbacks.PointerClick | Callbacks.PointerDown) ?? hit;
            if (taker == null || Elements.IsAtOrBelow(taker, node) || Elements.IsAtOrBelow(node, taker) || Covering.IsMeant(taker, node)) continue;
            others.Add(taker);
            isMiddleTaken |= i == kTries * kTries / 2;
        }
        float share = (float)others.Count / (kTries * kTries);
        return (isMiddleTaken || share > kMostTaken) && others.Count > 0 ? (others[others.Count / 2], share) : default;
    }
}
