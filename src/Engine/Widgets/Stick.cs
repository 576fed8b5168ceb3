using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Stick : Graphic
{
    public Vector2 Value { get; private set; }
    public Node? Knob { get; set; }
    public float Threshold { get; set; }
    public bool Floating { get; set; }
    public bool Continuous { get; set; }
    public bool Keys { get; set; }
    public int Mouse { get; set; }
    public Node? MouseCenter { get; set; }
    public Action<StickAct>? Acted { get; set; }
    public Action<Vector2>? Moved { get; set; }
    public void Release() => throw new NotImplementedException();
    public void Center() => throw new NotImplementedException();
}
