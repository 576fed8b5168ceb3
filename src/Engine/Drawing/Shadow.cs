using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Shadow : Component
{
    public Color Color { get; set; }
    public Vector2 Distance { get; set; }
}
