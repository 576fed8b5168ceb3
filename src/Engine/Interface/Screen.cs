using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>The canvas as it fits the window now, in canvas units.</summary>
public static class Screen
{
    // the picture never gets narrower or wider than these, which covers every "21:9" monitor; bars fill the rest
    const float kNarrowest = 5f / 4, kWidest = 12f / 5;

    static readonly List<Canvas> sCanvases = [];
    static Vector2 sWindow = new(1920, 1080);

    public static Vector2 Size { get; private set; } = new(1920, 1080);
    public static float Aspect => Size.X / Size.Y;
    public static Box SafeArea => new(0, 0, Size.X, Size.Y);
    public static Action? Resized { get; set; }

    /// <summary>Counts the changes of size.</summary>
    internal static int Version { get; private set; }

    /// <summary>Real pixels to a canvas unit.</summary>
    internal static float PixelScale { get; private set; } = 1;

    /// <summary>The upper left corner of the picture in the window, in real pixels: bars lie before it.</summary>
    internal static Vector2 PixelOrigin { get; private set; }

    /// <summary>Real pixels of the window.</summary>
    internal static Vector2 Pixels => sWindow;

    /// <summary>Tells how many real pixels there are to draw on.</summary>
    internal static void SetWindow(int width, int height)
    {
        sWindow = new(Math.Max(1, width), Math.Max(1, height));
        Refresh();
    }

    /// <summary>The point of the canvas at a real pixel of the window, counted from its upper left corner.</summary>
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

    internal static bool IsFilledBy(Box box) => box.X <= 1 && box.Y <= 1 && box.X + box.Width >= Size.X - 1 && box.Y + box.Height >= Size.Y - 1;

    /// <summary>The other way round.</summary>
    internal static Vector2 ToPixel(Vector2 point) => PixelOrigin + new Vector2(point.X, Size.Y - point.Y) * PixelScale;

    internal static void Use(Canvas canvas)
    {
        sCanvases.Add(canvas);
        Refresh();
    }

    internal static void Leave(Canvas canvas)
    {
        // the size stays as it is while no canvas says otherwise: between two scenes nothing may jump
        if (sCanvases.Remove(canvas) && sCanvases.Count > 0) Refresh();
    }

    internal static void Refresh()
    {
        var first = sCanvases.Find(c => !c.InWorld);
        var reference = first?.Reference ?? new(1920, 1080);
        var picture = sWindow;
        if (picture.X / picture.Y > kWidest) picture.X = picture.Y * kWidest;
        if (picture.X / picture.Y < kNarrowest) picture.Y = picture.X / kNarrowest;
        var (wide, high) = (picture.X / reference.X, picture.Y / reference.Y);
        PixelScale = (first?.Mode ?? ScaleMode.Expand) switch
        {
            ScaleMode.Shrink => Math.Max(wide, high),
            ScaleMode.Match => MathF.Pow(wide, 1 - first!.Match) * MathF.Pow(high, first.Match),
            _ => Math.Min(wide, high),
        };
        PixelOrigin = (sWindow - picture) / 2;
        var size = picture / PixelScale;
        if (size == Size) return;
        Size = size;
        Version++;
        Stage.PlacesChanged();
        LayoutPass.ChangedAll();
        Safely.Call(Resized);
    }
}
