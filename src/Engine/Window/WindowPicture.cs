using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>Images that the system shows: the icon of the window and the mouse cursor.</summary>
static unsafe class WindowPicture
{
    const int kIconSize = 128, kMinCursorSize = 16, kMaxCursorSize = 256;

    static readonly Dictionary<(string Name, int Size), nint> sCursors = [];

    /// <summary>Stands in <see cref="sShown"/> for the system's own cursor.</summary>
    static readonly (string Name, int Size) sSystemCursor = ("", 0);

    /// <summary>The cursor that is shown now.</summary>
    static (string Name, int Size) sShown;

    internal static void SetIcon(SDL_Window* window, string name)
    {
        if (Pictures.Find(name) is not { } sprite) return;
        using var pixels = Draw(sprite, kIconSize);
        var surface = SurfaceOf(pixels);
        SDL_SetWindowIcon(window, surface);
        SDL_DestroySurface(surface);
    }

    /// <summary>Shows an image as the mouse cursor, as large as it would be on the canvas. An empty name restores the system's own cursor.</summary>
    /// <param name="scale">Window units in a canvas unit. If a window unit is more than a pixel, the system enlarges the cursor itself.</param>
    internal static void ShowCursor(string name, float scale)
    {
        if (name != "" && Pictures.Find(name) is { } sprite) ShowImage(sprite, name, scale);
        else ShowSystemCursor();
    }

    internal static void Clear()
    {
        foreach (nint cursor in sCursors.Values) SDL_DestroyCursor((SDL_Cursor*)cursor);
        sCursors.Clear();
        sShown = default;
    }

    static void ShowSystemCursor()
    {
        if (sShown == sSystemCursor) return;
        sShown = sSystemCursor;
        SDL_SetCursor(SDL_GetDefaultCursor());
    }

    static void ShowImage(Sprite sprite, string name, float scale)
    {
        int size = Math.Clamp((int)MathF.Round(sprite.Size.X * scale), kMinCursorSize, kMaxCursorSize);
        var wanted = (name, size);
        if (sShown == wanted) return;
        sShown = wanted;
        if (!sCursors.TryGetValue(wanted, out nint cursor))
        {
            cursor = MakeCursor(sprite, size);
            sCursors.Add(wanted, cursor);
        }
        if (cursor != 0) SDL_SetCursor((SDL_Cursor*)cursor);
    }

    /// <summary>Makes a cursor that points with its middle. Returns 0 if the system can't make it.</summary>
    static nint MakeCursor(Sprite sprite, int size)
    {
        using var pixels = Draw(sprite, size);
        var surface = SurfaceOf(pixels);
        var cursor = (nint)SDL_CreateColorCursor(surface, hot_x: size / 2, hot_y: size / 2);
        SDL_DestroySurface(surface);
        return cursor;
    }

    static SKBitmap Draw(Sprite sprite, int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        var canvas = surface.Canvas;
        canvas.Scale(size / Math.Max(sprite.Size.X, sprite.Size.Y));
        // The canvas begins at the corner of the whole sprite, with its transparent margins.
        var box = sprite.Box;
        box.Offset(-sprite.Full.Left, -sprite.Full.Top);
        canvas.DrawImage(sprite.Texture.Image(context: null), sprite.Texture.PixelsOf(sprite.Area), box,
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        // The system expects colours that aren't premultiplied with alpha.
        var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        surface.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, srcX: 0, srcY: 0);
        return bitmap;
    }

    // SDL names the channels from the highest byte of a pixel to the lowest. In memory, they are in the order RGBA, as in the bitmap.
    static SDL_Surface* SurfaceOf(SKBitmap pixels) =>
        SDL_CreateSurfaceFrom(pixels.Width, pixels.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, pixels.GetPixels(), pixels.RowBytes);
}
