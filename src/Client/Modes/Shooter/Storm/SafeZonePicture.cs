using SkiaSharp;

namespace Client;

/// <summary>Draws a dashed line around a safe zone, which is a circle or a rectangle.</summary>
public class SafeZonePicture : Graphic
{
    const float kPixelsPerUnit = 100;

    static readonly SKPaint sOutline = new() { Color = new SKColor(0x3A, 0x1F, 0x6B, 150), IsStroke = true, StrokeWidth = 44, IsAntialias = true };
    static readonly SKPaint sDashes = new()
    {
        Color = SKColors.White,
        IsStroke = true,
        StrokeWidth = 26,
        IsAntialias = true,
        PathEffect = SKPathEffect.CreateDash([150, 60], 0),
    };

    public SafeZonePicture() => Touchable = false;

    [Field] public bool IsSquare { get; set; }
    public Vector2 Center { get; private set; }
    /// <summary>Half the width and height of the zone.</summary>
    public Vector2 Reach { get; private set; }

    public void Show(Vector2 center, Vector2 reach)
    {
        Center = center;
        Reach = reach;
    }

    public bool IsSafe(Vector2 point)
    {
        if (!IsSquare) return Vector2.Distance(point, Center) <= Reach.X;
        return MathF.Abs(point.X - Center.X) <= Reach.X && MathF.Abs(point.Y - Center.Y) <= Reach.Y;
    }

    public override void Draw(SKCanvas canvas)
    {
        Outline(canvas, outside: 0, sOutline);
        Outline(canvas, outside: 0, sDashes);
    }

    /// <summary>Draws a line around the zone.</summary>
    /// <param name="outside">Distance between the edge of the zone and the middle of the line, in pixels.</param>
    protected void Outline(SKCanvas canvas, float outside, SKPaint paint)
    {
        if (Reach.X <= 0) return;
        var middle = Node.ToLocal(Center) * kPixelsPerUnit;
        middle.Y = -middle.Y; // On the canvas, Y points down.
        var reach = Reach * kPixelsPerUnit + new Vector2(outside);
        if (!IsSeen(canvas.LocalClipBounds, middle, reach, new Vector2(paint.StrokeWidth / 2), IsSquare)) return;
        if (IsSquare) canvas.DrawRect(middle.X - reach.X, middle.Y - reach.Y, 2 * reach.X, 2 * reach.Y, paint);
        else canvas.DrawCircle(middle.X, middle.Y, reach.X, paint);
    }

    /// <summary>Whether any part of the line around a zone is in view. Otherwise the line isn't drawn, which saves time.</summary>
    internal static bool IsSeen(SKRect view, Vector2 middle, Vector2 reach, Vector2 halfLineWidth, bool isSquare)
    {
        var topLeft = new Vector2(view.Left, view.Top);
        var bottomRight = new Vector2(view.Right, view.Bottom);
        var nearestPoint = Vector2.Clamp(middle, topLeft, bottomRight);
        // Distances on each axis from the middle of the zone to the nearest and the farthest point in view.
        var nearest = Vector2.Abs(nearestPoint - middle);
        var farthest = Vector2.Max(Vector2.Abs(topLeft - middle), Vector2.Abs(bottomRight - middle));
        var innerEdge = reach - halfLineWidth;
        var outerEdge = reach + halfLineWidth;
        bool isViewInside, isViewOutside;
        if (isSquare)
        {
            isViewInside = farthest.X <= innerEdge.X && farthest.Y <= innerEdge.Y;
            isViewOutside = nearest.X >= outerEdge.X || nearest.Y >= outerEdge.Y;
        }
        else
        {
            isViewInside = farthest.Length() <= innerEdge.X;
            isViewOutside = nearest.Length() >= outerEdge.X;
        }
        return !isViewInside && !isViewOutside;
    }
}
