using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>Pictures that the system shows for us: the window's icon and the mouse.</summary>
static unsafe class WindowPicture
{
    const int kIcon = 128;

    static readonly Dictionary<(string Name, int Size), nint> sCursors = [];
    static (string Name, int Size) sShown;

    internal static void SetIcon(SDL_Window* window, string name)
    {
        if (Pictures.Find(name) is not { } sprite) return;
        using var pixels = Draw(sprite, kIcon);
        var surface = SurfaceOf(pixels);
        SDL_SetWindowIcon(window, surface);
        SDL_DestroySurface(surface);
    }

    /// <summary>A picture of 64 canvas units is as large as one on the canvas; "" is the system's own arrow.</summary>
    /// <param name="scale">Of the canvas, in the units of the window: the system enlarges a cursor where these are more than a pixel.</param>
    internal static void ShowCursor(string name, float scale)
    {
        var sprite = name == "" ? null : Pictures.Find(name);
        var wanted = sprite == null ? ("", 0) : (name, Math.Clamp((int)MathF.Round(sprite.Size.X * scale), 16, 256));
        if (wanted == sShown) return;
        sShown = wanted;
        if (sprite == null)
        {
            SDL_SetCursor(SDL_GetDefaultCursor());
            return;
        }
        if (!sCursors.TryGetValue(wanted, out nint cursor))
        {
            using var pixels = Draw(sprite, wanted.Item2);
            var surface = SurfaceOf(pixels);
            sCursors[wanted] = cursor = (nint)SDL_CreateColorCursor(surface, wanted.Item2 / 2, wanted.Item2 / 2);
            SDL_DestroySurface(surface);
        }
        if (cursor != 0) SDL_SetCursor((SDL_Cursor*)cursor);
    }

    internal static void Clear()
    {
        foreach (nint cursor in sCursors.Values) SDL_DestroyCursor((SDL_Cursor*)cursor);
        sCursors.Clear();
        sShown = default;
    }

    static SKBitmap Draw(Sprite sprite, int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        var canvas = surface.Canvas;
        canvas.Scale(size / Math.Max(sprite.Size.X, sprite.Size.Y));
        var box = sprite.Box;
        box.Offset(-sprite.Full.Left, -sprite.Full.Top);
        canvas.DrawImage(sprite.Texture.Image(null), sprite.Texture.PixelsOf(sprite.Area), box,
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        // the system takes colours that don't hold their alpha
        var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        surface.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, 0, 0);
        return bitmap;
    }

    static SDL_Surface* SurfaceOf(SKBitmap pixels) =>
        SDL_CreateSurfaceFrom(pixels.Width, pixels.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, pixels.GetPixels(), pixels.RowBytes);
}
