namespace Engine;

/// <summary>A plain white sprite, which is tinted to draw areas of one colour.</summary>
static class Blank
{
    internal static Sprite Sprite { get; } = new(White());

    static Texture White()
    {
        var texture = new Texture(4, 4);
        texture.Pixels.Fill(0xFFFFFFFF);
        texture.Changed(0, 0, 4, 4);
        return texture;
    }
}
