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

    /// <summary>What of the interface would take a press at that point of the canvas.</summary>
    public static Node? TargetAt(Vector2 point) => PointerTarget.InInterface(point);

    /// <summary>Something of the interface lies below it, and would take a press.</summary>
    public bool IsOverInterface { get; internal set; }

    /// <summary>What the mouse looks like, with its point in the middle; "" is the system's own arrow.</summary>
    public static string Picture
    {
        get;
        set
        {
            field = value;
            GameWindow.ShowCursor(value);
        }
    } = "";

    /// <summary>The mouse can't leave a window that fills the screen: with a second screen beside it a shot would land there.</summary>
    public static bool Stays { get; set; }

    /// <summary>The mouse, or the first finger.
    public static Pointer Main { get; internal set; } = new();
    public static bool MultiTouch { get; set; } = true;
}
