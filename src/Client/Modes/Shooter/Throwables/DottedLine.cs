using SkiaSharp;

namespace ThrowableWeaponSystem;

/// <summary>A row of beads through points of the world.</summary>
public sealed class DottedLine : Graphic
{
    const float kUnit = 100, kBead = 9, kInk = 4;

    static readonly SKPaint sBead = new() { Color = SKColors.White, IsAntialias = true };
    static readonly SKPaint sInk = new() { Color = new SKColor(0x1B, 0x14, 0x30), IsAntialias = true };

    public DottedLine() => Touchable = false;

    public List<Vector2> Points { get; } = [];

    public override void Draw(SKCanvas canvas)
    {
        // the first lies under the thrower, the last in the mark
        for (int i = 1; i < Points.Count - 1; i++)
        {
            var at = Node.ToLocal(Points[i]) * kUnit;
            canvas.DrawCircle(at.X, -at.Y, kBead + kInk, sInk);
            canvas.DrawCircle(at.X, -at.Y, kBead, sBead);
        }
    }
}
