using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Bone
{
    public float Angle { get; set; }
    public Vector2 Position { get; set; }
    public Vector2 Scale { get; set; }
}
