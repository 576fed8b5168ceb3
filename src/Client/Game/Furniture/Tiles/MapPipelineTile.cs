namespace QZ.Core.Maps;

/// <summary>A tile that connects to the same tile above, right, below and left of it.</summary>
public sealed class MapPipelineTile : ChoosingTile
{
    static readonly (int X, int Y)[] sSides = [(0, 1), (1, 0), (0, -1), (-1, 0)];

    /// <summary>Sixteen images. The index is the sum of the connected sides: 1 above, 2 right, 4 below, 8 left.</summary>
    [Field] public List<Sprite> sprites = [];

    public override Sprite? GetSprite(CellVector position, RoomLayer tilemap)
    {
        int joined = 0;
        foreach (var (side, (x, y)) in sSides.Index())
            if (tilemap.GetTile(position with { x = position.x + x, y = position.y + y }) == this) joined |= 1 << side;
        return sprites.ElementAtOrDefault(joined) ?? sprite;
    }
}
