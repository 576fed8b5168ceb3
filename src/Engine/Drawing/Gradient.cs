using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Gradient
{
    public (float At, Color Color)[] Colors { get; set; } = [];
    public Vector2[] Alphas { get; set; } = [];
    public bool Steps { get; set; }
}
