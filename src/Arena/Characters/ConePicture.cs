using System.Numerics;
using Engine;
using SkiaSharp;

namespace Arena;

/// <summary>Draws a cone of vision on the ground.</summary>
sealed class ConePicture : Graphic
{
    const int kRays = 48;

    readonly SKPoint[] mPoints = new SKPoint[kRays + 2];
    readonly SKPaint mPaint = new() { IsAntialias = true, Color = new(255, 255, 255, 40) };

    public ConePicture()
    {
        SortLayer = "Marks";
        Touchable = false;
    }

    public ConeOfVision? Of { get; set; }

    public override void Draw(SKCanvas canvas)
    {
        if (!Of.IsAlive()) return;
        var middleAngle = MathF.Atan2(Of.Direction.Y, Of.Direction.X);
        // Half of the cone's width, in radians.
        var halfAngle = Math.Clamp(Of.Angle, 0, 360) / 360 * MathF.PI;
        // The first point is the eyes, at 0,0.
        for (int i = 0; i <= kRays; i++)
        {
            // From -1 at one edge of the cone to 1 at the other.
            float side = 2f * i / kRays - 1;
            var (sin, cos) = MathF.SinCos(middleAngle + halfAngle * side);
            var reach = Of.Reach(new Vector2(cos, sin)) * kUnit;
            mPoints[i + 1] = new(cos * reach, -sin * reach);
        }
        using var fan = SKVertices.CreateCopy(SKVertexMode.TriangleFan, mPoints, texs: null, colors: null);
        canvas.DrawVertices(fan, SKBlendMode.SrcOver, mPaint);
    }
}
