using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Canvas : Component
{
    public int? Order { get; set; }
    public bool InWorld { get; set; }
    public Vector2 Reference { get; set; }
    public ScaleMode Mode { get; set; }
    public float Match { get; set; }
}
