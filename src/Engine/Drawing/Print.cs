using SkiaSharp;

namespace Engine;

/// <summary>A drawing that was made once and is shown as a picture from then on.</summary>
sealed class Print(Texture texture, SKRect box, float scale)
{
    internal Texture Texture => texture;

    /// <summary>What it covers in the units of the graphic.</summary>
    internal SKRect Box => box;

    /// <summary>Its pixels to a unit.</summary>
    internal float Scale => scale;

    internal int LastUsed { get; set; } = Renderer.Frame;

    internal bool HasEnded { get; private set; }

    internal void End()
    {
        texture.Forget();
        HasEnded = true;
    }
}
