using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Curve
{
    public Curve(params Vector2[] keys) { }
    public Vector2[] Keys { get; private set; } = [];
    public float At(float x) => throw new NotImplementedException();
    public static implicit operator Curve(Ease ease) => throw new NotImplementedException();
}
