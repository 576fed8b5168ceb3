using SDL;
using SkiaSharp;

namespace Engine;

/// <summary>What a window is drawn with.</summary>
abstract unsafe class WindowCanvas(SDL_Window* window) : IDisposable
{
    internal SDL_Window* Window => window;

    internal SKSurface? Surface { get; private protected set; }

    internal abstract void Resize(int width, int height);

    /// <summary>Shows what was drawn.</summary>
    internal abstract void Present();

    public abstract void Dispose();
}
