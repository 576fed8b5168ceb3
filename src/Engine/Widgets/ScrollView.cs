using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class ScrollView : Graphic
{
    public Node Content { get; set; } = null!;
    public Node? Bar { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; }
    public Vector2 Place { get; set; }
    public Vector2 Velocity { get; set; }
    public Action<Vector2>? Changed { get; set; }
}
