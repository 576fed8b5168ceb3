using System.Numerics;
using Engine;

namespace Client.Tests;

/// <summary>A player's hand on the mouse, at a human's pace.</summary>
static class Hand
{
    const float kFrame = 1 / 30f;

    static Vector2 sAt;
    static bool sIsDown, sHasMoved;

    /// <summary>For whoever looks on.</summary>
    public static Action? Lifted { get; set; }

    /// <summary>What it holds it has carried somewhere, and now carries it on.</summary>
    public static Action? MovedOn { get; set; }

    public static void Move(Vector2 to, int steps = 6)
    {
        if (sIsDown && sHasMoved) MovedOn?.Invoke();
        sHasMoved = true;
        var from = sAt;
        for (var i = 1; i <= steps; i++)
        {
            sAt = Vector2.Lerp(from, to, i / (float)steps);
            InputQueue.Post(new(InputKind.PointerMoved, sAt));
            App.Advance(kFrame);
        }
    }

    public static void Press(Vector2 at)
    {
        Move(at, 2);
        InputQueue.Post(new(InputKind.PointerDown, at));
        (sIsDown, sHasMoved) = (true, false);
        App.Advance(kFrame);
    }

    public static void Release()
    {
        InputQueue.Post(new(InputKind.PointerUp, sAt));
        sIsDown = false;
        App.Advance(kFrame);
        Lifted?.Invoke();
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

    /// <summary>Where it takes touches.</summary>
    public static Vector2 MiddleOf(Node node) => node.Get<Touch>() is { } touch ? node.ToWorld(touch.Offset) : node.WorldPosition;
}
