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
        var world = Camera.Main?.ToWorld(point);
        foreach (var root in Stage.Lasting) Search(root, point, world, 0, false);
        foreach (var root in Stage.Scene) Search(root, point, world, 0, false);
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

    /// <param name="isCut">A mask above hides this point; a canvas with an order of its own leaves the masks above it.</param>
    static void Search(Node node, Vector2 point, Vector2? world, int order, bool isCut)
    {
        if (!node.IsActive) return;
        if (node.Rect is { } rect)
        {
            var isTouched = false;
            Mask? cuts = null;
            Touch? touched = null;
            foreach (var component in node.ComponentList)
            {
                switch (component)
                {
                    case Canvas { IsLive: true } canvas:
                        if (canvas.InWorld)
                        {
                            // lies in the world: below everything on the canvas
                            if (world == null) return;
                            (point, order) = (world.Value, int.MinValue);
                        }
                        else if (canvas.Order is { } own)
                        {
                            (order, isCut) = (own, false);
                        }
                        break;
                    case FadeGroup { IsLive: true, Touchable: false }:
                        return;
                    case OnlyTouch or OnlyKeys when PlayedBy.Hides(component):
                    case LetsMouseThrough { IsLive: true } when !PlayedBy.Touch:
                        return;
                    case Mask { IsLive: true } mask:
                        cuts = mask;
                        break;
                    case Touch { IsLive: true } touch:
                        touched = touch;
                        break;
                    case Piece:
                        break;
                    case Graphic { Touchable: true, IsShown: true }:
                        isTouched = true;
                        break;
                }
            }
            isCut |= cuts != null && !(node.Get<Piece>() is { } shape ? shape.Bounds.Contains(point) : IsInside(node, rect, point, cuts.Padding));
            if (!isCut && order >= sBestOrder && (touched != null ? IsShown(node) && touched.Covers(point) : isTouched && IsInside(node, rect, point, default)))
                (sBest, sBestOrder) = (node, order);
        }
        foreach (var child in node.ChildList) Search(child, point, world, order, isCut);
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
}
