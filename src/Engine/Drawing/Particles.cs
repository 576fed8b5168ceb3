using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Particles : Graphic
{
    public Sprite? Sprite { get; set; }
    public int Burst { get; set; }
    public float Rate { get; set; }
    public float Time { get; set; }
    public float Angle { get; set; }
    public float Spread { get; set; }
    public Vector2 Life { get; set; }
    public Vector2 Speed { get; set; }
    public Vector2 Size { get; set; }
    public Vector2 Spin { get; set; }
    public Vector2 Gravity { get; set; }
    public Vector2 Area { get; set; }
    public Curve Sizes { get; set; } = null!;
    public Gradient Colors { get; set; } = null!;
    public bool Trail { get; set; }
    public bool IsPlaying { get; private set; }
    public void Play() => throw new NotImplementedException();
    public void Stop() => throw new NotImplementedException();
}
