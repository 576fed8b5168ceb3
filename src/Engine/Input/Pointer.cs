using System.Numerics;

namespace Engine;

/// <summary>The mouse or a finger.</summary>
public class Pointer
{
    internal Pointer() { }

    public Vector2 Position { get; internal set; }
    public Vector2 Delta { get; internal set; }
    public Vector2 Start { get; internal set; }
    public Node? Pressed { get; internal set; }
    public Node? Dragged { get; internal set; }
    public bool IsDown { get; internal set; }
    public bool WentDown { get; internal set; }
    public bool WentUp { get; internal set; }

    /// <summary>The mouse, or the first finger.</summary>
    public static Pointer Main { get; internal set; } = new();
    public static bool MultiTouch { get; set; } = true;
}
