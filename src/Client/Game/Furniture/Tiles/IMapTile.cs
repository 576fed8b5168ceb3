namespace QZ.Core.Maps;

/// <summary>A tile with which a cell of a room can be painted.</summary>
public interface IMapTile
{
    MapTileType Type { get; }
    string ItemType { get; }

    /// <summary>The tint as RRGGBBAA.</summary>
    string ColorAsString { get; }
    string TileId { get; }
    bool IsTiled { get; }
    Color EditModeColor { get; }
    string DefaultItemId { get; }
    string CategoryCode { get; }
    Color Tint { get; }

    Sprite? GetSprite(CellVector position, RoomLayer tilemap);
}
