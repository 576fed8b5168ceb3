namespace QZ.Core.Maps;

/// <summary>A tile that shows its part of a large image, which repeats in all directions.</summary>
public sealed class WallTile : MapTile
{
    /// <summary>The parts of the image, row by row from the top.</summary>
    [Field] public List<Sprite> sprites = [];
    [Field] public Vector2 m_size = Vector2.One;

    public override Sprite? GetSprite(CellVector position, RoomLayer tilemap)
    {
        int width = (int)m_size.X;
        int height = (int)m_size.Y;
        if (width < 1 || height < 1 || sprites.Count != width * height) return sprite;
        int column = Within(position.x, width);
        int rowFromTop = height - 1 - Within(position.y, height);
        return sprites[rowFromTop * width + column];
    }

    static int Within(int cell, int size) => (cell % size + size) % size;
}
