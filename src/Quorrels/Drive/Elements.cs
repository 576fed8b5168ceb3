using System.Numerics;
using Engine;

namespace Quorrels;

/// <summary>Finds what the player can see by its name.</summary>
static class Elements
{
    /// <summary>All visible nodes with a rectangle, from back to front.</summary>
    internal static List<Node> Visible()
    {
        var found = new List<Node>();
        foreach (var root in Stage.Roots()) Collect(root, found);
        return found;
    }

    /// <summary>By name or the end of its path; the frontmost that a finger reaches, else the frontmost.</summary>
    internal static Node? Find(string name)
    {
        var all = Visible().FindAll(node => IsNamed(node, name));
        return all.FindLast(node => Reaches(node, MiddleOf(node))) ?? all.LastOrDefault();
    }

    internal static Vector2 MiddleOf(Node node)
    {
        if (node.Rect is null) return Camera.Main?.ToScreen(node.WorldPosition) ?? node.WorldPosition;
        if (node.Get<Touch>() is { } touch) return node.ToWorld(touch.Offset);
        var box = node.Rect.Box;
        // what hangs over the edge of the screen is touched where it can be seen
        var left = Math.Max(0, box.X);
        var right = Math.Min(Screen.Size.X, box.X + box.Width);
        var low = Math.Max(0, box.Y);
        var high = Math.Min(Screen.Size.Y, box.Y + box.Height);
        return new((left + right) / 2, (low + high) / 2);
    }

    /// <summary>Whether a finger at that point touches the node or something on it.</summary>
    internal static bool Reaches(Node node, Vector2 point) => IsAtOrBelow(PointerTarget.At(point), node);

    /// <summary>Whether a tap on it would do something to itself.</summary>
    internal static bool Answers(Node node) => node.Rect is not null && PointerTarget.Above(node, Callbacks.PointerClick) == node
        && node.Get<Button>() is not { Interactable: false } && FadeGroup.IsInteractable(node)
        && PointerTarget.Above(PointerTarget.At(MiddleOf(node)), Callbacks.PointerClick) == node;

    internal static bool IsAtOrBelow(Node? node, Node above)
    {
        for (; node is not null; node = node.Parent)
            if (node == above) return true;
        return false;
    }

    /// <summary>Unless something above it is hidden.</summary>
    internal static bool IsShown(Node node) => node.IsActive && node.Scale.X != 0 && node.Scale.Y != 0
        && node.Get<FadeGroup>() is not { IsLive: true, Alpha: <= 0 } && !node.ComponentList.Exists(PlayedBy.Hides);

    static bool IsNamed(Node node, string name) =>
        name.Contains('/') ? ("/" + node.Path).EndsWith("/" + name, StringComparison.Ordinal) : node.Name == name;

    static void Collect(Node node, List<Node> found)
    {
        if (!IsShown(node)) return;
        found.Add(node);
        foreach (var child in node.ChildList) Collect(child, found);
    }
}
