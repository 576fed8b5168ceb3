using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds words and signs that lie on the match itself, without a plate, where it is too busy for them.</summary>
sealed class GroundCheck(FrameParts frame, SKBitmap sheet, SKCanvas canvas)
{
    /// <summary>So much brightness may differ behind them, out of 255; so much of them a plate has to carry.</summary>
    const double kBusy = 30, kCarried = 0.85;

    /// <param name="signs">What the ink of each covers.</param>
    internal void Run(List<FramePart> parts, IReadOnlyDictionary<Graphic, SKRect> signs, List<Finding> findings)
    {
        for (int i = 0; i < parts.Count; i++)
        {
            var sign = parts[i].Graphic;
            if (parts[i].InWorld || !signs.TryGetValue(sign, out var box) || box.IsEmpty || IsFlying(sign) || HasPlate(parts, i, box)) continue;
            if (UnrestAt(SKRectI.Ceiling(box), parts) > kBusy) findings.Add(new("bare", sign.Node, (sign as Label)?.Text ?? "", null, 0, box));
        }
    }

    /// <summary>Whatever may lie on others crosses the match without a plate, too.</summary>
    static bool IsFlying(Graphic sign) => sign.Node.GetAbove<MayCover>() is { IsLive: true };

    static bool HasPlate(List<FramePart> parts, int sign, SKRect box)
    {
        for (int i = sign - 1; i >= 0; i--)
        {
            if (parts[i] is not { InWorld: false, Strength: > 0.5f, Graphic: not Label }) continue;
            var carried = SKRect.Intersect(box, Painter.ToSkia(parts[i].Placing).MapRect(parts[i].Graphic.Extent));
            if (carried.Width * carried.Height > kCarried * box.Width * box.Height) return true;
        }
        return false;
    }

    /// <summary>How far brightness strays from its mean there.</summary>
    double UnrestAt(SKRectI area, List<FramePart> parts)
    {
        canvas.Save();
        canvas.ClipRect(area);
        canvas.Clear(SKColors.Black);
        foreach (var part in parts)
            if (part.InWorld && (part.Reach.IsEmpty || part.Reach.IntersectsWith(area))) frame.Draw(canvas, part);
        canvas.Restore();
        double sum = 0, squares = 0;
        for (int y = area.Top; y < area.Bottom; y++)
        {
            for (int x = area.Left; x < area.Right; x++)
            {
                sheet.GetPixel(x, y).ToHsl(out _, out _, out float bright);
                sum += bright;
                squares += bright * bright;
            }
        }
        double count = area.Width * area.Height, mean = sum / count;
        return Math.Sqrt(Math.Max(0, squares / count - mean * mean)) * 255 / 100;
    }
}
