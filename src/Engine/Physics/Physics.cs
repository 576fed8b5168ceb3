using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Physics
{
    public static int Overlap(Vector2 center, float radius, Collider[] found, Layers layers) => throw new NotImplementedException();
    public static int Overlap(Box box, Collider[] found, Layers layers) => throw new NotImplementedException();
    public static Hit? Ray(Vector2 from, Vector2 way, Layers layers) => throw new NotImplementedException();
    public static int RayAll(Vector2 from, Vector2 way, Hit[] found, Layers layers) => throw new NotImplementedException();
    public static Hit? Sweep(Box box, Vector2 way, Layers layers) => throw new NotImplementedException();
}
