using SkiaSharp;

namespace Engine;

/// <summary>
/// Caches panels and texts as textures, called prints, since they take long to draw. Equal panels or texts share a print, and unused prints are released.
/// </summary>
static class Prints
{
    const int kMaxSideInPixels = 8192;

    static readonly Dictionary<(object Key, float Scale), Print> sAll = [];

    /// <summary>Finds a cached print; null if there is none.</summary>
    internal static Print? Find(object key, float scale) => sAll.GetValueOrDefault((key, scale));

    /// <summary>Returns a cached print, or renders it.</summary>
    /// <param name="key">Equal keys mean equal drawings.</param>
    /// <param name="box">The area that the drawing covers, in drawing units.</param>
    internal static Print Get<T>(object key, SKRect box, float scale, T with, Action<SKCanvas, T> draw)
    {
        if (sAll.TryGetValue((key, scale), out var print)) return print;
        float fitting = Math.Min(scale, kMaxSideInPixels / Math.Max(box.Width, box.Height));
        // Whole pixels, so that the print can be shown without blur.
        var pixels = new SKRectI((int)MathF.Floor(box.Left * fitting), (int)MathF.Floor(box.Top * fitting),
            (int)MathF.Ceiling(box.Right * fitting), (int)MathF.Ceiling(box.Bottom * fitting));
        var info = new SKImageInfo(Math.Max(1, pixels.Width), Math.Max(1, pixels.Height), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        var canvas = surface.Canvas;
        canvas.Translate(-pixels.Left, -pixels.Top);
        canvas.Scale(fitting);
        draw(canvas, with);
        var covered = new SKRect(pixels.Left / fitting, pixels.Top / fitting, (pixels.Left + info.Width) / fitting, (pixels.Top + info.Height) / fitting);
        print = new Print(new Texture(surface.Snapshot()), covered, fitting);
        sAll[(key, scale)] = print;
        return print;
    }

    /// <summary>Releases cached drawings that haven't been shown for some time.</summary>
    internal static void Sweep()
    {
        // Entries of a dictionary may be removed during the loop.
        foreach (var (key, print) in sAll)
        {
            if (!ImageCleanup.IsStale(print.LastUsed)) continue;
            print.End();
            sAll.Remove(key);
        }
    }

    internal static void Clear()
    {
        foreach (var print in sAll.Values) print.End();
        sAll.Clear();
    }
}
