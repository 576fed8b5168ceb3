using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public record struct Layers(int Bits)
{
    public static Layers Of(params string[] names) => throw new NotImplementedException();
    public static Layers operator |(Layers a, Layers b) => throw new NotImplementedException();
}
