using Client;
using Engine;

namespace Quorrels;

/// <summary>Finds pages on which a ring lies round another button than the one that Enter presses.</summary>
static class RingCheck
{
    internal static void Run(List<Finding> findings)
    {
        var toPixels = Painter.ToSkia(Renderer.Place.ToPixels);
        foreach (var ringed in Astray())
        {
            var box = ringed.Rect!.Box;
            findings.Add(new("ring", ringed, "", MainKey.Target?.Node, 0, toPixels.MapRect(new(box.X, box.Y, box.High.X, box.High.Y))));
        }
    }

    internal static List<Node> Astray()
    {
        var target = MainKey.Target;
        var front = target?.Node.GetAbove<PopUp>();
        return Elements.Visible().FindAll(node => node.Get<Panel>() is { HasRing: true } && AsksForKey(node, front) && !IsFor(node.GetAbove<Button>(), target));
    }

    /// <summary>A card that is chosen asks for nothing, and what lies behind the page in front waits.</summary>
    static bool AsksForKey(Node ringed, PopUp? front) => ringed.GetAbove<Toggle>() == null && (front == null
        || ringed.GetAbove<PopUp>() is { } page && UIManager.Instance.GetScreenIndex(page.id) <= UIManager.Instance.GetScreenIndex(front.id));

    /// <summary>Or no finger could press it either.</summary>
    static bool IsFor(Button? button, Button? target) => button != null && (button == target || !button.IsInReach || !MainKey.MayPress(button));
}
