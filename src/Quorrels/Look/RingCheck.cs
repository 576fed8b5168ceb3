using Client;
using Engine;

namespace Quorrels;

/// <summary>Finds rings around other buttons than the one that Enter presses.</summary>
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
        return Elements.Visible().FindAll(node => node.Get<Panel>() is { HasRing: true } && IsForEnter(node, front) && !IsFor(node.GetAbove<Button>(), target));
    }

    /// <summary>
    /// Whether a ring stands for the Enter key. On a toggle, it only marks the choice, and on screens behind the one in front, it doesn't count.
    /// </summary>
    static bool IsForEnter(Node ringed, PopUp? front) => ringed.GetAbove<Toggle>() == null && (front == null
        || ringed.GetAbove<PopUp>() is { } page && UIManager.Instance.GetScreenIndex(page.id) <= UIManager.Instance.GetScreenIndex(front.id));

    /// <summary>Whether the ring is around the button that Enter presses, or around one that can't be pressed now.</summary>
    static bool IsFor(Button? button, Button? target) => button != null && (button == target || !button.IsInReach || !MainKey.MayPress(button));
}
