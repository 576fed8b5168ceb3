namespace QZ.Core.Maps;

/// <summary>A tile with several images. Which one is shown depends only on the cell, so that all players see the same.</summary>
public sealed class MapRandomTile : ChoosingTile
{
    [Field] public List<Sprite> sprites = [];

    public override Sprite? GetSprite(CellVector position, RoomLayer tilemap) =>
        sprites.Count == 0 ? sprite : sprites[(int)((uint)(position.x * 73_856_093 ^ position.y * 19_349_663) >> 8) % sprites.Count];
}
