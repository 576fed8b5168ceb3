using SkiaSharp;

namespace Engine;

/// <summary>A drawing that was rendered into a texture once, and is shown from there.</summary>
sealed class Print(Texture texture, SKRect box, float scale)
{
    internal Texture Texture => texture;

    /// <summary>The area that the drawing covers, in drawing units.</summary>
    internal SKRect Box => box;

    /// <summary>Pixels per drawing unit.</summary>
    internal float Scale => scale;

    internal int LastUsed { get; set; } = Renderer.Frame;

    internal bool HasEnded { get; private set; }

    internal void End()
    {
        texture.Forget();
        HasEnded = true;
    }
}
