using System.Numerics;
using Engine;

namespace Quorrels;

/// <summary>Finds visible nodes by name.</summary>
static class Elements
{
    /// <summary>All visible nodes, in the order of the tree.</summary>
    internal static List<Node> Visible()
    {
        var found = new List<Node>();
        foreach (var root in Stage.Roots()) Collect(root, found);
        return found;
    }

    /// <summary>
    /// Finds a visible node by its name or the end of its path. If there are several, returns the last one that can be touched or, if none can be, the last
    /// one.
    /// </summary>
    internal static Node? Find(string name)
    {
        var all = Visible().FindAll(node => IsNamed(node, name));
        return all.FindLast(node => Reaches(node, MiddleOf(node))) ?? all.LastOrDefault();
    }

    /// <summary>Point at which a node is touched.</summary>
    internal static Vector2 MiddleOf(Node node)
    {
        if (node.Rect is null) return Camera.Main?.ToScreen(node.WorldPosition) ?? node.WorldPosition;
        if (node.Get<Touch>() is { } touch) return node.ToWorld(touch.Offset);
        var box = node.Rect.Box;
        // A node that extends beyond the screen is touched in the middle of its visible part.
        var left = Math.Max(0, box.X);
        var right = Math.Min(Screen.Size.X, box.X + box.Width);
        var low = Math.Max(0, box.Y);
        var high = Math.Min(Screen.Size.Y, box.Y + box.Height);
        return new((left + right) / 2, (low + high) / 2);
    }

    /// <summary>Whether a touch at this point hits the node or something in it.</summary>
    internal static bool Reaches(Node node, Vector2 point) => IsAtOrBelow(PointerTarget.At(point), node);

    /// <summary>Whether the node itself reacts to a tap.</summary>
    internal static bool Answers(Node node)
    {
        if (node.Rect is null || PointerTarget.Above(node, Callbacks.PointerClick) != node) return false;
        if (node.Get<Button>() is { Interactable: false } || !FadeGroup.IsInteractable(node)) return false;
        // Another node may cover this one.
        var hit = PointerTarget.At(MiddleOf(node));
        return PointerTarget.Above(hit, Callbacks.PointerClick) == node;
    }

    internal static bool IsAtOrBelow(Node? node, Node above)
    {
        for (; node is not null; node = node.Parent)
            if (node == above) return true;
        return false;
    }

    /// <summary>Whether the node itself is visible. Its parents may still be hidden.</summary>
    internal static bool IsShown(Node node)
    {
        if (!node.IsActive || node.Scale.X == 0 || node.Scale.Y == 0) return false;
        if (node.Get<FadeGroup>() is { IsLive: true, Alpha: <= 0 }) return false;
        // Some nodes are only shown to players with touch, others only to those with keyboard and mouse.
        bool isForOtherInput = node.ComponentList.Exists(PlayedBy.Hides);
        return !isForOtherInput;
    }

    static bool IsNamed(Node node, string name)
    {
        if (!name.Contains('/')) return node.Name == name;
        return ("/" + node.Path).EndsWith("/" + name, StringComparison.Ordinal);
    }

    static void Collect(Node node, List<Node> found)
    {
        if (!IsShown(node)) return;
        found.Add(node);
        foreach (var child in node.ChildList) Collect(child, found);
    }
}
