using SkiaSharp;

namespace ThrowableWeaponSystem;

/// <summary>Draws a row of dots through points of the world.</summary>
public sealed class DottedLine : Graphic
{
    const float kPixelsPerUnit = 100, kDotRadius = 9, kOutlineWidth = 4;

    static readonly SKPaint sDot = new() { Color = SKColors.White, IsAntialias = true };
    static readonly SKPaint sOutline = new() { Color = new SKColor(0x1B, 0x14, 0x30), IsAntialias = true };

    public DottedLine() => Touchable = false;

    public List<Vector2> Points { get; } = [];

    public override void Draw(SKCanvas canvas)
    {
        // The first and the last point get no dots, since they lie under the thrower and in the target mark.
        for (int i = 1; i < Points.Count - 1; i++)
        {
            var at = Node.ToLocal(Points[i]) * kPixelsPerUnit;
            canvas.DrawCircle(at.X, -at.Y, kDotRadius + kOutlineWidth, sOutline);
            canvas.DrawCircle(at.X, -at.Y, kDotRadius, sDot);
        }
    }
}
