using SkiaSharp;

namespace Client;

/// <summary>The storm on the small map.</summary>
public sealed class StormMark : Graphic
{
    static readonly SKPaint sStorm = new() { Color = new SKColor(0x5B, 0x35, 0xD0, 150), IsStroke = true, IsAntialias = true };
    static readonly SKPaint sRim = new() { Color = SKColors.White, IsStroke = true, StrokeWidth = 3, IsAntialias = true };
    static readonly SKPaint sNext = new() { Color = SKColors.White, IsStroke = true, StrokeWidth = 3, IsAntialias = true, PathEffect = SKPathEffect.CreateDash([8, 6], 0) };

    [Field] MatchMap mMap = null!;

    public override void Draw(SKCanvas canvas)
    {
        if (StormHandler.Instance is not { currentRadius: > 0 } storm || mMap.Scale <= 0) return;
        var (middle, radius) = (Place(storm.currentCenter), (float)storm.currentRadius * mMap.Scale);
        float far = Rect.Size.X + Rect.Size.Y;
        sStorm.StrokeWidth = far;
        canvas.DrawCircle(middle, radius + far / 2, sStorm);
        canvas.DrawCircle(middle, radius, sRim);
        float next = (float)storm.GetEndingRadius() * mMap.Scale;
        if (next > 0 && next < radius - 2) canvas.DrawCircle(Place(storm.EndingCenter()), next, sNext);
    }

    SKPoint Place(Vector2 world)
    {
        var at = mMap.Place(world);
        return new(at.X, Rect.Size.Y - at.Y);
    }
}
