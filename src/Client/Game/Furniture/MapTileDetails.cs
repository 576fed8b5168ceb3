namespace QZ.Core.Maps;

/// <summary>One cell of a decorated room: where it lies, what may stand there and what does.</summary>
public sealed class MapTileDetails
{
    public const string kUntinted = "FFFFFFFF";

    public CellVector cellPosition;
    public CellVector cellRotation;
    public MapTileType tileType;
    public string? itemType;
    public string? categoryCode;
    public string? color;
    public string? tileId;

    /// <summary>The short name of the prop that stands here.</summary>
    public string? itemId;

    /// <summary>Part of a covering that is painted cell by cell.</summary>
    public bool isTiled;
    public Color editModeColor;
    public bool isSet;

    /// <summary>From 1 within its group; -1 when it has no number.</summary>
    public int slot = -1;
    public bool applyToAll;
    public bool isOptional;

    /// <summary>The cell that a tile paints.</summary>
    public static MapTileDetails Of(IMapTile tile, MapTileType tileType, CellVector cellPosition) => new()
    {
        cellPosition = cellPosition,
        tileType = tileType,
        itemType = tile.ItemType,
        categoryCode = tile.CategoryCode,
        color = tile.ColorAsString,
        tileId = tile.TileId,
        editModeColor = tile.EditModeColor,
    };

    /// <summary>A prop that still looks for its cell.</summary>
    public static MapTileDetails Of(LobbyPropInfo prop, int slot) => new()
    {
        tileType = CustomMapManager.GetMapTileType(prop.Type, prop.CategoryCode),
        itemType = prop.Type,
        categoryCode = prop.CategoryCode,
        itemId = prop.ShortName,
        isTiled = prop.IsTiledAsset,
        slot = slot,
        applyToAll = prop.ApplyToAll,
        isOptional = prop.IsOptional,
    };

    public void Copy(MapTileDetails other)
    {
        (cellPosition, cellRotation) = (other.cellPosition, other.cellRotation);
        (tileType, itemType, categoryCode) = (other.tileType, other.itemType, other.categoryCode);
        color = other.color;
        tileId = other.tileId;
        itemId = other.itemId;
        isTiled = other.isTiled;
        editModeColor = other.editModeColor;
        (isSet, slot, applyToAll, isOptional) = (other.isSet, other.slot, other.applyToAll, other.isOptional);
    }
}
