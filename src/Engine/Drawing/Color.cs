using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White { get; private set; }
    public static Color? Parse(string text) => throw new NotImplementedException();
}
