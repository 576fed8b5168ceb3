using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Body : Component
{
    public BodyType Type { get; set; }
    public Vector2 Velocity { get; set; }
    public float Gravity { get; set; }
    public float Spin { get; set; }
    public void Push(Vector2 force) => throw new NotImplementedException();
}
