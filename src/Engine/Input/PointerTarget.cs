using System.Numerics;

namespace Engine;

/// <summary>Finds what lies under a point of the canvas, and who of those above it answers.</summary>
static class PointerTarget
{
    const Callbacks kAny = Callbacks.PointerEnter | Callbacks.PointerExit | Callbacks.PointerDown | Callbacks.PointerUp
        | Callbacks.PointerClick | Callbacks.DragStart | Callbacks.Drag | Callbacks.DragEnd | Callbacks.Drop;

    static readonly Collider[] sColliders = new Collider[64];
    static Node? sBest;
    static int sBestOrder;

    /// <summary>The uppermost touchable graphic, else the foremost collider of the world.</summary>
    internal static Node? At(Vector2 point) => InInterface(point) ?? InWorld(point);

    internal static Node? InInterface(Vector2 point)
    {
        (sBest, sBestOrder) = (null, int.MinValue);
        var sight = new Sight(point, Camera.Main?.ToWorld(point), 0, false);
        foreach (var root in Stage.Lasting) Search(root, sight);
        foreach (var root in Stage.Scene) Search(root, sight);
        return sBest;
    }

    /// <summary>The nearest node from here upwards with a component that is on and overrides one of these.</summary>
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
        var told = ListPool<Component>.Take();
        told.AddRange(node.ComponentList);
        foreach (var component in told)
        {
            if (component.IsLive && component.Overrides(callback)) component.Call(callback, pointer);
        }
        ListPool<Component>.Return(told);
    }

    static void Search(Node node, Sight above)
    {
        if (!node.IsActive) return;
        if (node.Rect is not { } rect)
        {
            SearchBelow(node, above);
            return;
        }
        if (LetsThrough(node) || OnItsCanvas(node, above) is not { } whole) return;
        var sight = whole with { IsCut = whole.IsCut || IsMasked(node, rect, whole.Point) };
        if (!sight.IsCut && sight.Order >= sBestOrder && IsTouched(node, rect, sight.Point)) (sBest, sBestOrder) = (node, sight.Order);
        SearchBelow(node, sight);
    }

    static void SearchBelow(Node node, Sight sight)
    {
        foreach (var child in node.ChildList) Search(child, sight);
    }

    /// <summary>Neither it nor anything below it can be touched.</summary>
    static bool LetsThrough(Node node)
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

    /// <summary>Null if it lies in a world that nobody sees.</summary>
    static Sight? OnItsCanvas(Node node, Sight above) => Live<Canvas>(node) switch
    {
        // below everything on the screen
        { InWorld: true } => above.World is { } world ? above with { Point = world, Order = int.MinValue } : null,
        // an order of its own leaves the masks above it
        { Order: { } order } => above with { Order = order, IsCut = false },
        _ => above,
    };

    static bool IsMasked(Node node, Rect rect, Vector2 point) =>
        Live<Mask>(node) is { } mask && !(node.Get<Piece>() is { } shape ? shape.Bounds.Contains(point) : IsInside(node, rect, point, mask.Padding));

    /// <summary>A place for touches counts before the pictures that lie on the same node.</summary>
    static bool IsTouched(Node node, Rect rect, Vector2 point) =>
        Live<Touch>(node) is { } touch ? IsShown(node) && touch.Covers(point) : HasTouchablePicture(node) && IsInside(node, rect, point, default);

    static bool HasTouchablePicture(Node node)
    {
        foreach (var component in node.ComponentList)
            if (component is Graphic { Touchable: true, IsShown: true } and not Piece) return true;
        return false;
    }

    static T? Live<T>(Node node) where T : Component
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
        foreach (var collider in Physics.Find(camera.ToWorld(point), 0.01f, sColliders, new Layers(-1)))
        {
            // a room's zone around a switch must not swallow the tap
            if (collider.Node.Rect == null && Above(collider.Node, kAny) != null && (best == null || IsBefore(collider.Node, best))) best = collider.Node;
        }
        return best;
    }

    static bool IsBefore(Node node, Node other)
    {
        var (a, b) = (node.GetBelow<Graphic>(), other.GetBelow<Graphic>());
        if (a == null || b == null) return a != null;
        if (a.SortNumber != b.SortNumber) return a.SortNumber > b.SortNumber;
        return a.Node.Z != b.Node.Z ? a.Node.Z < b.Node.Z : a.Node.WorldPosition.Y < b.Node.WorldPosition.Y;
    }

    /// <summary>How a node and all below it see the point.</summary>
    /// <param name="World">The same point in the world; null without a camera.</param>
    /// <param name="IsCut">A mask above hides it.</param>
    readonly record struct Sight(Vector2 Point, Vector2? World, int Order, bool IsCut);
}
