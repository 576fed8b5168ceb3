using System.Numerics;

namespace Engine;

/// <summary>Finds the node under a point of the canvas, and the node that handles a pointer callback there.</summary>
static class PointerTarget
{
    const Callbacks kCallbacks = Callbacks.PointerEnter | Callbacks.PointerExit | Callbacks.PointerDown | Callbacks.PointerUp
        | Callbacks.PointerClick | Callbacks.DragStart | Callbacks.Drag | Callbacks.DragEnd | Callbacks.Drop;

    static readonly Collider[] sColliders = new Collider[64];
    static Node? sBest;
    static int sBestOrder;

    /// <summary>The node that a press at a point reaches: the topmost of the interface, else the foremost of the world. Null if there is none.</summary>
    internal static Node? At(Vector2 point) => InInterface(point) ?? InWorld(point);

    internal static Node? InInterface(Vector2 point)
    {
        sBest = null;
        sBestOrder = int.MinValue;
        var place = new SearchPlace(point, Camera.Main?.ToWorld(point), Order: 0, IsCut: false);
        foreach (var root in Stage.Lasting) Search(root, place);
        foreach (var root in Stage.Scene) Search(root, place);
        return sBest;
    }

    /// <summary>The nearest node, from the given one upwards, with an enabled component that handles one of these callbacks.</summary>
    internal static Node? Above(Node? node, Callbacks callbacks)
    {
        for (; node != null; node = node.Parent)
        {
            foreach (var component in node.ComponentList)
            {
                if (component.IsLive && component.Overrides(callbacks)) return node;
            }
        }
        return null;
    }

    internal static void Tell(Node? node, Callbacks callback, Pointer pointer)
    {
        if (!node.IsAlive()) return;
        // Goes through a copy, since a callback may add or remove components.
        var components = ListPool<Component>.Take();
        components.AddRange(node.ComponentList);
        foreach (var component in components)
        {
            if (component.IsLive && component.Overrides(callback)) component.Call(callback, pointer);
        }
        ListPool<Component>.Return(components);
    }

    static void Search(Node node, SearchPlace above)
    {
        if (!node.IsActive) return;
        if (node.Rect is not { } rect)
        {
            SearchBelow(node, above);
            return;
        }
        if (IgnoresPointer(node)) return;
        if (AdaptToCanvas(node, above) is not { } onCanvas) return;
        var place = onCanvas with { IsCut = onCanvas.IsCut || IsMasked(node, rect, onCanvas.Point) };
        // Of several nodes with the same order, the last one is on top.
        if (!place.IsCut && place.Order >= sBestOrder && IsTouched(node, rect, place.Point))
        {
            sBest = node;
            sBestOrder = place.Order;
        }
        SearchBelow(node, place);
    }

    static void SearchBelow(Node node, SearchPlace place)
    {
        foreach (var child in node.ChildList) Search(child, place);
    }

    /// <summary>Whether the pointer ignores the node and everything below it.</summary>
    static bool IgnoresPointer(Node node)
    {
        foreach (var component in node.ComponentList)
        {
            switch (component)
            {
                case FadeGroup { IsLive: true, Touchable: false }:
                case OnlyTouch or OnlyKeys when PlayedBy.Hides(component):
                case LetsMouseThrough { IsLive: true } when !PlayedBy.Touch:
                    return true;
            }
        }
        return false;
    }

    /// <summary>Adapts the point to the node if it has a canvas of its own. Null for a canvas in the world while there is no camera.</summary>
    static SearchPlace? AdaptToCanvas(Node node, SearchPlace above) => GetLive<Canvas>(node) switch
    {
        // Canvases in the world are behind everything on the screen.
        { InWorld: true } => above.World is { } world ? above with { Point = world, Order = int.MinValue } : null,
        // A canvas with an order of its own isn't cut by masks above it.
        { Order: { } order } => above with { Order = order, IsCut = false },
        _ => above,
    };

    static bool IsMasked(Node node, Rect rect, Vector2 point)
    {
        if (GetLive<Mask>(node) is not { } mask) return false;
        // If the node has a Piece, its mask has the bounds of the Piece's image, not those of the node's rectangle.
        if (node.Get<Piece>() is { } shape) return !shape.Bounds.Contains(point);
        return !IsInside(node, rect, point, mask.Padding);
    }

    /// <summary>Whether the node takes a touch at the point. If it has a <see cref="Touch"/>, only the area of that counts.</summary>
    static bool IsTouched(Node node, Rect rect, Vector2 point)
    {
        if (GetLive<Touch>(node) is { } touch) return IsShown(node) && touch.Covers(point);
        return HasTouchableGraphic(node) && IsInside(node, rect, point, padding: default);
    }

    /// <summary>Whether a touch of the node's rectangle counts. A <see cref="Piece"/> takes touches only through a <see cref="Touch"/>.</summary>
    static bool HasTouchableGraphic(Node node)
    {
        foreach (var component in node.ComponentList)
            if (component is Graphic { Touchable: true, IsShown: true } and not Piece) return true;
        return false;
    }

    static T? GetLive<T>(Node node) where T : Component
    {
        foreach (var component in node.ComponentList)
            if (component is T { IsLive: true } found) return found;
        return null;
    }

    static bool IsShown(Node node) => node.WorldScale is { X: not 0, Y: not 0 };

    static bool IsInside(Node node, Rect rect, Vector2 point, Edges padding)
    {
        if (!IsShown(node)) return false;
        var size = rect.Size;
        var at = node.ToLocal(point) + size * rect.Pivot;
        return at.X >= padding.Left && at.X <= size.X - padding.Right && at.Y >= padding.Bottom && at.Y <= size.Y - padding.Top;
    }

    static Node? InWorld(Vector2 point)
    {
        if (Camera.Main is not { } camera) return null;
        Node? best = null;
        foreach (var collider in Physics.Find(camera.ToWorld(point), radius: 0.01f, sColliders, Layers.All))
        {
            // Colliders without pointer callbacks are skipped: the zone around a switch must not swallow the tap.
            if (collider.Node.Rect != null || Above(collider.Node, kCallbacks) == null) continue;
            if (best == null || IsNearer(collider.Node, best)) best = collider.Node;
        }
        return best;
    }

    /// <summary>
    /// Whether a node is drawn in front of another one: in a higher layer, else with a smaller z, else lower down. A node without a graphic is behind the rest.
    /// </summary>
    static bool IsNearer(Node node, Node other)
    {
        var a = node.GetBelow<Graphic>();
        var b = other.GetBelow<Graphic>();
        if (a == null || b == null) return a != null;
        if (a.SortNumber != b.SortNumber) return a.SortNumber > b.SortNumber;
        if (a.Node.Z != b.Node.Z) return a.Node.Z < b.Node.Z;
        return a.Node.WorldPosition.Y < b.Node.WorldPosition.Y;
    }

    /// <summary>The searched point, as it applies to a node and everything below it.</summary>
    /// <param name="World">The same point in the world; null if there is no camera.</param>
    /// <param name="IsCut">True if a mask above the node hides the point.</param>
    readonly record struct SearchPlace(Vector2 Point, Vector2? World, int Order, bool IsCut);
}
