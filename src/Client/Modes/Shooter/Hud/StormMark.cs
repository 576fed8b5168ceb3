using MainGame.Scripts.Game;
using SkiaSharp;

namespace Client;

/// <summary>Draws the storm on the map, with the local player's way out of it. In a team match, draws the safe zone instead.</summary>
public sealed class StormMark : Graphic
{
    /// <summary>The next circle is drawn only if its radius on the map is smaller than the current one by more than this.</summary>
    const float kMinShrinking = 2;

    static readonly SKPaint sStorm = new() { Color = new SKColor(0x5B, 0x35, 0xD0, 150), IsStroke = true, IsAntialias = true };
    static readonly SKPaint sInk = new() { Color = new SKColor(0x3A, 0x1F, 0x6B), IsStroke = true, StrokeWidth = 8, IsAntialias = true };
    static readonly SKPaint sRim = new() { Color = SKColors.White, IsStroke = true, StrokeWidth = 4, IsAntialias = true };
    static readonly SKPaint sNext = new()
    {
        Color = SKColors.White,
        IsStroke = true,
        StrokeWidth = 4,
        IsAntialias = true,
        PathEffect = SKPathEffect.CreateDash([12, 6], 0),
    };

    [Field] MinimapCameraFollow mMap = null!;
    CharacterStormDirectionMarker2D? mMyWay;

    public override void Draw(SKCanvas canvas)
    {
        if (mMap.Scale <= 0) return;
        // The line is so wide that it covers everything outside the circle.
        sStorm.StrokeWidth = Rect.Size.X + Rect.Size.Y;
        if (StormHandler.Instance?.CurrentStorm is { currentRadius: > 0 } storm) DrawStorm(canvas, storm);
        if (CircleOfDeath.Instance?.safeZone is { } zone) DrawSquare(canvas, zone);
    }

    void DrawStorm(SKCanvas canvas, Storm storm)
    {
        var middle = Place(storm.stormCenter);
        float radius = (float)storm.currentRadius * mMap.Scale;
        float nextRadius = (float)storm.StoppingRadius * mMap.Scale;
        canvas.DrawCircle(middle, radius + sStorm.StrokeWidth / 2, sStorm);
        DrawRing(canvas, middle, radius, sRim);
        bool willShrink = nextRadius > 0 && nextRadius < radius - kMinShrinking;
        if (willShrink) DrawRing(canvas, Place(storm.stoppingCenter), nextRadius, sNext);
        DrawMyWay(canvas);
    }

    /// <summary>Draws the local player's way to the next safe zone, if they need one.</summary>
    void DrawMyWay(SKCanvas canvas)
    {
        mMyWay ??= PWGameManager.Instance?.mainPlayer?.Node.Get<CharacterStormDirectionMarker2D>();
        if (!mMyWay.IsAlive() || mMyWay.OnMinimap is not { } line || line.Points.Count != 2) return;
        var from = line.Node.ToWorld(line.Points[0]);
        var to = line.Node.ToWorld(line.Points[1]);
        canvas.DrawLine(Place(from), Place(to), sNext);
    }

    /// <summary>Draws a ring if it is in view. Its dark outline makes it visible on any ground.</summary>
    static void DrawRing(SKCanvas canvas, SKPoint middle, float radius, SKPaint line)
    {
        var halfLineWidth = new Vector2(sInk.StrokeWidth / 2);
        if (!SafeZonePicture.IsSeen(canvas.LocalClipBounds, new(middle.X, middle.Y), reach: new(radius), halfLineWidth, isSquare: false)) return;
        canvas.DrawCircle(middle, radius, sInk);
        canvas.DrawCircle(middle, radius, line);
    }

    void DrawSquare(SKCanvas canvas, Box zone)
    {
        var corner = Place(new(zone.X, zone.Y + zone.Height));
        var square = SKRect.Create(corner.X, corner.Y, zone.Width * mMap.Scale, zone.Height * mMap.Scale);
        canvas.DrawRect(SKRect.Inflate(square, sStorm.StrokeWidth / 2, sStorm.StrokeWidth / 2), sStorm);
        canvas.DrawRect(square, sRim);
    }

    SKPoint Place(Vector2 world)
    {
        var at = mMap.ToMap(world);
        return new(at.X, Rect.Size.Y - at.Y);
    }
}
