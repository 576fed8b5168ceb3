using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class PolygonCollider : Collider
{
    public Vector2[] Points { get; set; } = [];
    public bool Open { get; set; }
}
