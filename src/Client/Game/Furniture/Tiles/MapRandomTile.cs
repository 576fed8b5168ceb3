namespace QZ.Core.Maps;

/// <summary>A tile with several images. Which one is shown depends only on the cell, so that all players see the same.</summary>
public sealed class MapRandomTile : ChoosingTile
{
    [Field] public List<Sprite> sprites = [];

    public override Sprite? GetSprite(CellVector position, RoomLayer tilemap)
    {
        if (sprites.Count == 0) return sprite;
        // Large primes spread the cells over the images. The lowest bits are dropped, since they would repeat like a chessboard.
        uint hash = (uint)((position.x * 73_856_093) ^ (position.y * 19_349_663)) >> 8;
        return sprites[(int)hash % sprites.Count];
    }
}
