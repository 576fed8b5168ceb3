using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds texts and important images that lie on the match itself, without a plate behind them, where the background is too busy.</summary>
/// <param name="canvas">Draws on the sheet.</param>
sealed class GroundCheck(FrameParts frame, SKBitmap sheet, SKCanvas canvas)
{
    /// <summary>Deviation of the brightness, out of 255, from which a background is too busy.</summary>
    const double kBusyDeviation = 30;

    /// <summary>Share of a text or image that must lie on a plate.</summary>
    const double kMinOnPlate = 0.85;

    /// <summary>Opacity above which an element counts as a plate.</summary>
    const float kMinPlateOpacity = 0.5f;

    /// <param name="signs">Texts and important images, with the area that they cover.</param>
    internal void Run(List<FramePart> parts, IReadOnlyDictionary<Graphic, SKRect> signs, List<Finding> findings)
    {
        for (int i = 0; i < parts.Count; i++)
        {
            var sign = parts[i].Graphic;
            if (parts[i].InWorld || !signs.TryGetValue(sign, out var box) || box.IsEmpty) continue;
            if (MayCoverOthers(sign) || HasPlate(parts, i, box)) continue;
            if (DeviationAt(SKRectI.Ceiling(box), parts) <= kBusyDeviation) continue;
            findings.Add(new("bare", sign.Node, (sign as Label)?.Text ?? "", By: null, Share: 0, box));
        }
    }

    /// <summary>Whether the text or image may cover others. Then it may also lie on the match without a plate.</summary>
    static bool MayCoverOthers(Graphic sign) => sign.Node.GetAbove<MayCover>() is { IsLive: true };

    static bool HasPlate(List<FramePart> parts, int signIndex, SKRect box)
    {
        // A plate is drawn before what lies on it.
        for (int i = signIndex - 1; i >= 0; i--)
        {
            bool isPlate = parts[i] is { InWorld: false, Strength: > kMinPlateOpacity, Graphic: not Label };
            if (!isPlate) continue;
            var carried = SKRect.Intersect(box, Painter.ToSkia(parts[i].Placing).MapRect(parts[i].Graphic.Extent));
            if (carried.Width * carried.Height > kMinOnPlate * box.Width * box.Height) return true;
        }
        return false;
    }

    /// <summary>Standard deviation of the brightness in an area, out of 255.</summary>
    double DeviationAt(SKRectI area, List<FramePart> parts)
    {
        DrawMatch(area, parts);
        double sum = 0, sumOfSquares = 0;
        for (int y = area.Top; y < area.Bottom; y++)
        {
            for (int x = area.Left; x < area.Right; x++)
            {
                sheet.GetPixel(x, y).ToHsl(out _, out _, out float lightnessPercent);
                sum += lightnessPercent;
                sumOfSquares += lightnessPercent * lightnessPercent;
            }
        }
        double count = area.Width * area.Height;
        double mean = sum / count;
        double variance = Math.Max(0, sumOfSquares / count - mean * mean);
        double deviationInPercent = Math.Sqrt(variance);
        return deviationInPercent * 255 / 100;
    }

    /// <summary>Draws an area of the match on the sheet, without the interface in front of it.</summary>
    void DrawMatch(SKRectI area, List<FramePart> parts)
    {
        canvas.Save();
        canvas.ClipRect(area);
        canvas.Clear(SKColors.Black);
        foreach (var part in parts)
        {
            if (!part.InWorld) continue;
            // The reach is empty if the size of the part isn't known.
            bool mayLieInArea = part.Reach.IsEmpty || part.Reach.IntersectsWith(area);
            if (mayLieInArea) frame.Draw(canvas, part);
        }
        canvas.Restore();
    }
}
