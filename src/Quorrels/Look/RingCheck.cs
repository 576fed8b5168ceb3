using Client;
using Engine;

namespace Quorrels;

/// <summary>Finds rings around the wrong buttons. A ring should mark the button that the Enter key presses.</summary>
static class RingCheck
{
    internal static void Run(List<Finding> findings)
    {
        var toPixels = Painter.ToSkia(Renderer.Place.ToPixels);
        foreach (var ringed in Astray())
        {
            var box = ringed.Rect!.Box;
            var edges = toPixels.MapRect(new(box.X, box.Y, box.High.X, box.High.Y));
            findings.Add(new("ring", ringed, Text: "", MainKey.Target?.Node, Share: 0, edges));
        }
    }

    internal static List<Node> Astray()
    {
        var target = MainKey.Target;
        var front = target?.Node.GetAbove<PopUp>();
        return Elements.Visible().FindAll(IsAstray);

        bool IsAstray(Node node)
        {
            if (node.Get<Panel>() is not { HasRing: true } || !IsForEnter(node, front)) return false;
            return !MayHaveRing(node.GetAbove<Button>(), target);
        }
    }

    /// <summary>Whether a ring stands for the Enter key. Rings on toggles only mark the choice, and rings on covered screens don't count.</summary>
    static bool IsForEnter(Node ringed, PopUp? front)
    {
        if (ringed.GetAbove<Toggle>() != null) return false;
        if (front == null) return true;
        if (ringed.GetAbove<PopUp>() is not { } page) return false;
        // The topmost screen has index 0.
        return UIManager.Instance.GetScreenIndex(page.id) <= UIManager.Instance.GetScreenIndex(front.id);
    }

    /// <summary>Whether a ring may be around the button: if Enter presses it, or if it can't be pressed now.</summary>
    static bool MayHaveRing(Button? button, Button? target)
    {
        if (button == null) return false;
        return button == target || !button.IsInReach || !MainKey.MayPress(button);
    }
}
