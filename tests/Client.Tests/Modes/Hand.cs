using System.Numerics;
using Engine;

namespace Client.Tests;

/// <summary>Moves and clicks the mouse as fast as a human.</summary>
static class Hand
{
    const float kFrame = 1 / 30f;

    static Vector2 sPosition;
    static bool sIsDown, sHasMoved;

    /// <summary>Called after the mouse button was released.</summary>
    public static Action? Released { get; set; }

    /// <summary>Called before each movement of a drag, except the first one.</summary>
    public static Action? Dragged { get; set; }

    public static void Move(Vector2 to, int steps = 6)
    {
        if (sIsDown && sHasMoved) Dragged?.Invoke();
        sHasMoved = true;
        var from = sPosition;
        for (var i = 1; i <= steps; i++)
        {
            sPosition = Vector2.Lerp(from, to, i / (float)steps);
            InputQueue.Post(new(InputKind.PointerMoved, sPosition));
            App.Advance(kFrame);
        }
    }

    public static void Press(Vector2 at)
    {
        Move(at, steps: 2);
        InputQueue.Post(new(InputKind.PointerDown, at));
        sIsDown = true;
        sHasMoved = false;
        App.Advance(kFrame);
    }

    public static void Release()
    {
        InputQueue.Post(new(InputKind.PointerUp, sPosition));
        sIsDown = false;
        App.Advance(kFrame);
        Released?.Invoke();
    }

    public static void Tap(Vector2 at, float rest = 0.1f)
    {
        Press(at);
        Release();
        App.Advance(rest);
    }

    public static void Tap(Node node, float rest = 0.1f) => Tap(MiddleOf(node), rest);

    public static void Drag(Vector2 from, Vector2 to, int steps = 10)
    {
        Press(from);
        Move(to, steps);
        Release();
    }

    /// <summary>A point on a circle, at this angle clockwise from the top.</summary>
    public static Vector2 PointOnCircle(Vector2 middle, float radius, float degrees)
    {
        float angle = float.DegreesToRadians(degrees);
        return middle + radius * new Vector2(MathF.Sin(angle), MathF.Cos(angle));
    }

    /// <summary>The middle of the area in which the node takes touches, or its position if it has none.</summary>
    public static Vector2 MiddleOf(Node node) => node.Get<Touch>() is { } touch ? node.ToWorld(touch.Offset) : node.WorldPosition;
}
