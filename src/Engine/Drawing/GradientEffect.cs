using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class GradientEffect : Component
{
    public Gradient Gradient { get; set; } = null!;
    public float Angle { get; set; }
}
