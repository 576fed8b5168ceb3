using SDL;
using SkiaSharp;

namespace Engine;

/// <summary>Base class for the ways to draw the window.</summary>
abstract unsafe class WindowCanvas(SDL_Window* window) : IDisposable
{
    /// <summary>Flags of a new window. It is hidden until there is something to see.</summary>
    private protected const SDL_WindowFlags kFlags =
        SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;

    internal SDL_Window* Window => window;

    internal SKSurface? Surface { get; private protected set; }

    internal abstract void Resize(int width, int height);

    /// <summary>Shows what was drawn.</summary>
    internal abstract void Present();

    public abstract void Dispose();
}
