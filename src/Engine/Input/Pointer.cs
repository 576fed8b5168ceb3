using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Pointer
{
    public Vector2 Position { get; private set; }
    public Vector2 Delta { get; private set; }
    public Vector2 Start { get; private set; }
    public Node? Pressed { get; private set; }
    public Node? Dragged { get; private set; }
    public bool IsDown { get; private set; }
    public bool WentDown { get; private set; }
    public bool WentUp { get; private set; }
    public static Pointer Main { get; private set; } = null!;
    public static bool MultiTouch { get; set; }
}
