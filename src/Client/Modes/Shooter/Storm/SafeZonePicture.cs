using SkiaSharp;

namespace Client;

/// <summary>The edge of where it is safe, round or square: a wall of cloud outside it, or only dashes along it.</summary>
public sealed class SafeZonePicture : Graphic
{
    const float kUnit = 100, kFar = 30000;

    static readonly SKPaint sCloud = new() { Color = new SKColor(0x3A, 0x1F, 0xA0, 168), IsStroke = true, StrokeWidth = kFar };
    static readonly SKPaint sRim = new() { Color = new SKColor(0x7A, 0x4F, 0xE0), IsStroke = true, StrokeWidth = 70, IsAntialias = true };
    static readonly SKPaint sInk = new() { Color = new SKColor(0x1B, 0x14, 0x30), IsStroke = true, StrokeWidth = 9, IsAntialias = true };
    static readonly SKPaint sDashes = new()
    {
        Color = SKColors.White, IsStroke = true, StrokeWidth = 14, IsAntialias = true, PathEffect = SKPathEffect.CreateDash([70, 50], 0),
    };

    [Field] bool mIsSquare;
    [Field] bool mIsDashed;
    Vector2 mCenter, mReach;

    public SafeZonePicture() => Touchable = false;

    /// <param name="reach">From the middle to the edge, sideways and up.</param>
    public void Show(Vector2 center, Vector2 reach) => (mCenter, mReach) = (center, reach);

    public override void Draw(SKCanvas canvas)
    {
        if (mReach.X <= 0) return;
        if (mIsDashed)
        {
            Outline(canvas, 0, sDashes);
            return;
        }
        // a line so thick that nobody sees its other edge
        Outline(canvas, kFar / 2, sCloud);
        Outline(canvas, 30, sRim);
        Outline(canvas, -5, sInk);
    }

    void Outline(SKCanvas canvas, float outside, SKPaint paint)
    {
        var (at, reach) = (Node.ToLocal(mCenter) * kUnit, mReach * kUnit + new Vector2(outside));
        if (mIsSquare) canvas.DrawRect(at.X - reach.X, -at.Y - reach.Y, 2 * reach.X, 2 * reach.Y, paint);
        else canvas.DrawCircle(at.X, -at.Y, reach.X, paint);
    }
}
