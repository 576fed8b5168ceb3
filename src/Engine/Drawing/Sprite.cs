using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>An image that can be shown: a whole texture, or a part of one that several sprites share.</summary>
public class Sprite
{
    Dictionary<string, Sprite>? mParts;

    /// <summary>Shows a whole texture, with the pivot in its centre.</summary>
    public Sprite(Texture texture)
    {
        Texture = texture;
        Size = new(texture.Width, texture.Height);
        Area = new(0, 0, texture.Width, texture.Height);
        Box = Full = new(-Size.X / 2, -Size.Y / 2, Size.X / 2, Size.Y / 2);
    }

    internal Sprite(string name, Texture page, SKRect area, SKRect box, SKRect full, Edges border)
    {
        Name = name;
        Texture = page;
        Size = new(full.Width, full.Height);
        Area = area;
        Box = box;
        Full = full;
        Border = border;
    }

    public string Name { get; } = "";

    /// <summary>Size including transparent margins, in canvas units or, in the world, in hundredths of a unit.</summary>
    public Vector2 Size { get; }

    internal Texture Texture { get; }

    /// <summary>Area of the sprite on the texture, in pixels.</summary>
    internal SKRect Area { get; }

    /// <summary>Position of <see cref="Area"/> relative to the sprite's origin, y down.</summary>
    internal SKRect Box { get; }

    /// <summary>The whole sprite relative to its origin, with the transparent margins that <see cref="Area"/> leaves out.</summary>
    internal SKRect Full { get; }

    /// <summary>Widths of the edges that a sliced image doesn't stretch.</summary>
    internal Edges Border { get; }

    /// <summary>A separate shadow, which is drawn beneath the sprite; null if there is none.</summary>
    internal Sprite? Beneath { get; private set; }

    /// <summary>
    /// Returns a part that was drawn separately: the <c>shadow</c> on the ground, the <c>body</c> or the <c>glow</c> at night; null if there is none.
    /// An undivided sprite is its own body.
    /// </summary>
    public Sprite? Part(string name)
    {
        if (mParts != null) return mParts.GetValueOrDefault(name);
        return name == "body" ? this : null;
    }

    public byte[] ToPng() => Texture.ToPng(Area);

    /// <summary>Makes one sprite from the parts of an image, by their names. It shows the body over its shadow.</summary>
    internal static Sprite Of(Dictionary<string, Sprite> parts)
    {
        // An undivided image is a single part without a name.
        if (parts.TryGetValue("", out var whole)) return whole;
        var body = parts.GetValueOrDefault("body");
        var shown = body ?? parts.Values.First();
        var result = new Sprite(shown.Name, shown.Texture, shown.Area, shown.Box, shown.Full, shown.Border) { mParts = parts };
        if (body != null) result.Beneath = parts.GetValueOrDefault("shadow");
        return result;
    }
}
