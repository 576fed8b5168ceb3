using Client;
using Engine;

namespace Quorrels;

/// <summary>Finds pages on which the ring lies round another button than the one that Enter presses.</summary>
static class RingCheck
{
    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        var target = MainKey.Target;
        var front = target?.Node.GetAbove<PopUp>();
        var toPixels = Painter.ToSkia(Renderer.Place.ToPixels);
        foreach (var part in parts)
        {
            if (part.Graphic is not Panel { HasRing: true } ringed || part.InWorld || part.Strength <= 0.1f || !AsksForKey(ringed.Node, front)) continue;
            var button = ringed.Node.GetAbove<Button>();
            if (button != null && (button == target || !button.IsInReach || !MainKey.MayPress(button))) continue;
            var box = ringed.Rect.Box;
            findings.Add(new("ring", ringed.Node, "", target?.Node, 0, toPixels.MapRect(new(box.X, box.Y, box.High.X, box.High.Y))));
        }
    }

    /// <summary>A room has keys of its own, a card that is chosen asks for nothing, and what lies behind the page in front waits.</summary>
    static bool AsksForKey(Node ringed, PopUp? front) => ringed.GetAbove<PopUp>() is { } page && ringed.GetAbove<Toggle>() == null
        && (front == null || UIManager.Instance.GetScreenIndex(page.id) <= UIManager.Instance.GetScreenIndex(front.id));
}
