using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A picture to show: a whole texture, or one of those that share a page.</summary>
public class Sprite
{
    Dictionary<string, Sprite>? mParts;

    /// <summary>The whole texture, its pivot in the middle.</summary>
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
        (Area, Box, Full, Border) = (area, box, full, border);
    }

    public string Name { get; } = "";

    /// <summary>As drawn, in canvas units; a hundred of them are one unit of the world.</summary>
    public Vector2 Size { get; }

    internal Texture Texture { get; }

    /// <summary>Its pixels on the texture.</summary>
    internal SKRect Area { get; }

    /// <summary>Where these pixels lie round the picture's own 0,0; y goes down.</summary>
    internal SKRect Box { get; }

    /// <summary>The whole picture round its 0,0, with the empty margins that <see cref="Area"/> leaves out.</summary>
    internal SKRect Full { get; }

    /// <summary>What a sliced image does not stretch.</summary>
    internal Edges Border { get; }

    /// <summary>The shadow of a thing that was drawn in parts.</summary>
    internal Sprite? Beneath { get; private set; }

    /// <summary>What a picture shows apart: its <c>shadow</c> on the ground, its <c>body</c>, its <c>glow</c> at night. Null if it has none.</summary>
    public Sprite? Part(string name) => mParts == null ? name == "body" ? this : null : mParts.GetValueOrDefault(name);

    public byte[] ToPng() => Texture.ToPng(Area);

    /// <summary>One picture from its parts: the body over its shadow.</summary>
    internal static Sprite Of(Dictionary<string, Sprite> parts)
    {
        if (parts.TryGetValue("", out var whole)) return whole;
        var body = parts.GetValueOrDefault("body");
        var shown = body ?? parts.Values.First();
        var result = new Sprite(shown.Name, shown.Texture, shown.Area, shown.Box, shown.Full, shown.Border) { mParts = parts };
        if (body != null) result.Beneath = parts.GetValueOrDefault("shadow");
        return result;
    }
}
