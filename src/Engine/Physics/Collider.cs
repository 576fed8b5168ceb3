using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public abstract class Collider : Component
{
    public bool Trigger { get; set; }
    public Vector2 Offset { get; set; }
    public Box Bounds { get; private set; }
    public bool Contains(Vector2 point) => throw new NotImplementedException();
}
