using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Line : Graphic
{
    public List<Vector2> Points { get; set; } = [];
    public float Width { get; set; }
    public Gradient Colors { get; set; } = null!;
}
