using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>Draws the window without the graphics card, if there is no OpenGL.</summary>
sealed unsafe class MemoryCanvas(SDL_Window* window) : WindowCanvas(window)
{
    internal static MemoryCanvas Open(string title, int width, int height)
    {
        var window = SDL_CreateWindow(title, width, height, kFlags);
        if (window == null) throw new NoDisplayException(SDL_GetError());
        return new(window);
    }

    internal override void Resize(int width, int height)
    {
        Surface?.Dispose();
        Surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
    }

    internal override void Present()
    {
        var shown = SDL_GetWindowSurface(Window);
        if (shown == null || Surface == null) return;
        using var pixels = Surface.PeekPixels();
        int width = Math.Min(shown->w, pixels.Width);
        int height = Math.Min(shown->h, pixels.Height);
        // SDL's ARGB8888 is the same format as Skia's Bgra8888: SDL names the channels from the highest byte of a number, Skia in memory order.
        SDL_ConvertPixels(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888,
            pixels.GetPixels(), pixels.RowBytes, shown->format, shown->pixels, shown->pitch);
        SDL_UpdateWindowSurface(Window);
    }

    public override void Dispose() => Surface?.Dispose();
}
