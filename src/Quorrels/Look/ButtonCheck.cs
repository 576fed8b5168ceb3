using System.Numerics;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds buttons whose taps go to another node, and those that are partly outside the window.</summary>
static class ButtonCheck
{
    /// <summary>The points that are tested on a button form a grid with this many rows and columns.</summary>
    const int kPoints = 3;

    /// <summary>Share of a button that another node may cover.</summary>
    const float kMaxTaken = 0.25f;

    /// <summary>Share of a button that may be outside the window, and share from which the button is outside on purpose.</summary>
    const float kMaxOutside = 0.3f, kMeantOutside = 0.9f;

    /// <summary>Opacity up to which an element can't be seen.</summary>
    const float kInvisibleOpacity = 0.1f;

    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        var shown = parts.Where(part => !part.InWorld && part.Strength > kInvisibleOpacity).Select(part => part.Graphic.Node).ToHashSet();
        foreach (var node in Elements.Visible())
        {
            if (node.Rect is null || !IsButton(node) || !IsShown(node, shown)) continue;
            // A button that fills the window lies behind others on purpose.
            if (Screen.IsFilledBy(node.Rect.Box)) continue;
            if (WordCheck.Scrolls(node)) continue;
            var box = Painter.ToSkia(Renderer.Place.ToPixels).MapRect(ReachOf(node));
            float outside = WordCheck.Outside(box);
            if (outside > kMaxOutside)
            {
                if (outside < kMeantOutside) findings.Add(new("outside", node, Text: "", By: null, outside, box));
                continue;
            }
            var (taker, taken) = Taker(node);
            if (taken > 0) findings.Add(new("taken", node, Text: "", taker, taken, box));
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
            var half = touch.Radius > 0 ? new Vector2(touch.Radius) : touch.Size / 2;
            half *= Vector2.Abs(node.WorldScale);
            box = new(middle.X - half.X, middle.Y - half.Y, half.X * 2, half.Y * 2);
        }
        return new(box.X, box.Y, box.X + box.Width, box.Y + box.Height);
    }

    /// <summary>
    /// Finds out whether other nodes take the taps on the middle of a button or on a large part of it. Returns one of these nodes, and the share of the
    /// button where the taps go elsewhere; 0 if the button gets its taps.
    /// </summary>
    static (Node? By, float Share) Taker(Node node)
    {
        var reach = ReachOf(node);
        var others = new List<Node?>();
        bool isMiddleTaken = false;
        for (int row = 0; row < kPoints; row++)
        {
            for (int column = 0; column < kPoints; column++)
            {
                float x = reach.Left + reach.Width * (column + .5f) / kPoints;
                float y = reach.Top + reach.Height * (row + .5f) / kPoints;
                if (TakerAt(new Vector2(x, y), node) is not { } taker) continue;
                others.Add(taker);
                bool isMiddle = column == kPoints / 2 && row == kPoints / 2;
                if (isMiddle) isMiddleTaken = true;
            }
        }
        float share = (float)others.Count / (kPoints * kPoints);
        bool isTaken = isMiddleTaken || share > kMaxTaken;
        // Of several nodes, the one halfway through the list most likely covers the button's middle.
        return isTaken ? (others[others.Count / 2], share) : default;
    }

    /// <summary>The other node that wrongly takes taps on this point of a button; null if there is none.</summary>
    static Node? TakerAt(Vector2 point, Node button)
    {
        var hit = PointerTarget.InInterface(point);
        var taker = PointerTarget.Above(hit, Callbacks.PointerClick | Callbacks.PointerDown) ?? hit;
        if (taker == null || Covering.IsMeant(taker, button)) return null;
        bool belongsToButton = Elements.IsAtOrBelow(taker, button) || Elements.IsAtOrBelow(button, taker);
        return belongsToButton ? null : taker;
    }
}
