using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>The part of the window that the game fills, measured in canvas units.</summary>
public static class Screen
{
    // Limits of the aspect ratio, which include every "21:9" monitor. Black bars fill the rest of the window.
    const float kMinAspect = 5f / 4, kMaxAspect = 12f / 5;

    static readonly List<Canvas> sCanvases = [];
    static Vector2 sWindow = new(1920, 1080);

    public static Vector2 Size { get; private set; } = new(1920, 1080);
    public static float Aspect => Size.X / Size.Y;
    public static Box SafeArea => new(0, 0, Size.X, Size.Y);
    public static Action? Resized { get; set; }

    /// <summary>Number of times that the size has changed.</summary>
    internal static int Version { get; private set; }

    /// <summary>Real pixels per canvas unit.</summary>
    internal static float PixelScale { get; private set; } = 1;

    /// <summary>Upper left corner of the canvas in the window, in real pixels. It isn't 0,0 if there are black bars.</summary>
    internal static Vector2 PixelOrigin { get; private set; }

    /// <summary>Size of the window in real pixels.</summary>
    internal static Vector2 Pixels => sWindow;

    /// <summary>Sets the size of the window in real pixels.</summary>
    internal static void SetWindow(int width, int height)
    {
        sWindow = new(Math.Max(1, width), Math.Max(1, height));
        Refresh();
    }

    /// <summary>Converts a real pixel of the window, counted from its upper left corner, to a point of the canvas.</summary>
    internal static Vector2 ToCanvas(Vector2 pixel)
    {
        var point = (pixel - PixelOrigin) / PixelScale;
        return new(point.X, Size.Y - point.Y);
    }

    internal static Box BoxOf(SKRect pixels)
    {
        var low = ToCanvas(new Vector2(pixels.Left, pixels.Bottom));
        return new(low.X, low.Y, pixels.Width / PixelScale, pixels.Height / PixelScale);
    }

    /// <summary>Whether a box covers the screen, except for at most one unit at each edge.</summary>
    internal static bool IsFilledBy(Box box) => box.X <= 1 && box.Y <= 1 && box.X + box.Width >= Size.X - 1 && box.Y + box.Height >= Size.Y - 1;

    /// <summary>Converts a point of the canvas to a real pixel of the window.</summary>
    internal static Vector2 ToPixel(Vector2 point) => PixelOrigin + new Vector2(point.X, Size.Y - point.Y) * PixelScale;

    internal static void Use(Canvas canvas)
    {
        sCanvases.Add(canvas);
        Refresh();
    }

    internal static void Leave(Canvas canvas)
    {
        // Without a canvas the size stays as it is, so that nothing jumps between two scenes.
        if (sCanvases.Remove(canvas) && sCanvases.Count > 0) Refresh();
    }

    internal static void Refresh()
    {
        var first = sCanvases.Find(c => !c.InWorld);
        var reference = first?.Reference ?? new(1920, 1080);
        var area = sWindow;
        if (area.X / area.Y > kMaxAspect) area.X = area.Y * kMaxAspect;
        if (area.X / area.Y < kMinAspect) area.Y = area.X / kMinAspect;
        float scaleByWidth = area.X / reference.X;
        float scaleByHeight = area.Y / reference.Y;
        PixelScale = (first?.Mode ?? ScaleMode.Expand) switch
        {
            ScaleMode.Shrink => Math.Max(scaleByWidth, scaleByHeight),
            // A mean of both scales, in which Match is the share of the height.
            ScaleMode.Match => MathF.Pow(scaleByWidth, 1 - first!.Match) * MathF.Pow(scaleByHeight, first.Match),
            _ => Math.Min(scaleByWidth, scaleByHeight),
        };
        PixelOrigin = (sWindow - area) / 2;
        var size = area / PixelScale;
        if (size == Size) return;
        Size = size;
        Version++;
        Stage.PlacesChanged();
        LayoutPass.ChangedAll();
        Safely.Call(Resized);
    }
}
