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

    /// <summary>The node of the interface that would receive a press at a point of the canvas; null if there is none.</summary>
    public static Node? TargetAt(Vector2 point) => PointerTarget.InInterface(point);

    /// <summary>True if a node of the interface is under the pointer and would receive a press.</summary>
    public bool IsOverInterface { get; internal set; }

    /// <summary>Name of the image for the mouse cursor, which points with its middle. Empty for the system's own cursor.</summary>
    public static string Picture
    {
        get;
        set
        {
            field = value;
            GameWindow.ShowCursor(value);
        }
    } = "";

    /// <summary>True to keep the mouse inside the window while the window fills the screen. Otherwise a click could land on a second screen.</summary>
    public static bool StaysInWindow { get; set; }

    /// <summary>The pointer in use: the mouse or a finger. It stays the same while it is pressed.</summary>
    public static Pointer Main { get; internal set; } = new();
    public static bool MultiTouch { get; set; } = true;
}
