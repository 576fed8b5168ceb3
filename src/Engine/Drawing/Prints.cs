using SkiaSharp;

namespace Engine;

/// <summary>Keeps what is costly to draw: equal surfaces and texts share one picture, and what nobody shows any more ends.</summary>
static class Prints
{
    const int kLargest = 8192;

    static readonly Dictionary<(object Key, float Scale), Print> sAll = [];

    /// <summary>Null if nobody has needed it lately.</summary>
    internal static Print? Find(object key, float scale) => sAll.GetValueOrDefault((key, scale));

    /// <summary>Finds or makes a drawing.</summary>
    /// <param name="key">Equal keys mean equal drawings.</param>
    /// <param name="box">What it covers, in the units that it is drawn in.</param>
    internal static Print Get<T>(object key, SKRect box, float scale, T with, Action<SKCanvas, T> draw)
    {
        if (sAll.TryGetValue((key, scale), out var print)) return print;
        float fitting = Math.Min(scale, kLargest / Math.Max(box.Width, box.Height));
        // whole pixels, so that it can be shown without blur
        var pixels = new SKRectI((int)MathF.Floor(box.Left * fitting), (int)MathF.Floor(box.Top * fitting),
            (int)MathF.Ceiling(box.Right * fitting), (int)MathF.Ceiling(box.Bottom * fitting));
        var info = new SKImageInfo(Math.Max(1, pixels.Width), Math.Max(1, pixels.Height), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        var canvas = surface.Canvas;
        canvas.Translate(-pixels.Left, -pixels.Top);
        canvas.Scale(fitting);
        draw(canvas, with);
        var covered = new SKRect(pixels.Left / fitting, pixels.Top / fitting, (pixels.Left + info.Width) / fitting, (pixels.Top + info.Height) / fitting);
        return sAll[(key, scale)] = new(new(surface.Snapshot()), covered, fitting);
    }

    /// <summary>Ends drawings that were not shown for some time.</summary>
    internal static void Sweep()
    {
        foreach (var (key, print) in sAll)
        {
            if (!Keeping.IsStale(print.LastUsed)) continue;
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
