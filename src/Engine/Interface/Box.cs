using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public record struct Box(float X, float Y, float Width, float Height)
{
    public bool Contains(Vector2 point) => throw new NotImplementedException();
    public bool Overlaps(Box other) => throw new NotImplementedException();
}
