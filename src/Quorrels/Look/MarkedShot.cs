using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Draws a screenshot with a frame around each finding.</summary>
static class MarkedShot
{
    const float kLineWidth = 3, kMargin = 4, kFontSize = 16;

    internal static void Save(string file, List<Finding> findings)
    {
        using var picture = Draw(findings);
        using var png = picture.Encode(SKEncodedImageFormat.Png, quality: 100);
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        using var stream = File.Create(file);
        png.SaveTo(stream);
    }

    internal static SKImage Draw(List<Finding> findings)
    {
        using var shot = Renderer.Shot();
        using var surface = SKSurface.Create(new SKImageInfo(shot.Width, shot.Height));
        using var line = new SKPaint { Color = SKColors.Red, Style = SKPaintStyle.Stroke, StrokeWidth = kLineWidth };
        using var ink = new SKPaint { Color = SKColors.Red, IsAntialias = true };
        using var font = new SKFont(Font.Roboto(weight: 700, italic: false).Typeface, kFontSize);
        surface.Canvas.DrawImage(shot, 0, 0, SKSamplingOptions.Default);
        foreach (var finding in findings)
        {
            var box = SKRect.Inflate(finding.Box, kMargin, kMargin);
            surface.Canvas.DrawRect(box, line);
            surface.Canvas.DrawText(finding.What, box.Left, box.Top - kMargin, SKTextAlign.Left, font, ink);
        }
        return surface.Snapshot();
    }
}
