namespace QZ.Core.Maps;

/// <summary>A cell of a decorated room: its position, which kind of prop fits in, and which one is there.</summary>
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

    /// <summary>Short name of the prop in this cell.</summary>
    public string? itemId;

    /// <summary>True for part of a floor or wallpaper, which covers many cells.</summary>
    public bool isTiled;
    public Color editModeColor;
    /// <summary>True if a prop is placed in this cell. The item id may remain after the prop is removed.</summary>
    public bool isSet;

    /// <summary>Number of the slot within its group, from 1; -1 if it has none.</summary>
    public int slot = -1;
    public bool applyToAll;
    public bool isOptional;

    /// <summary>Creates a cell that is painted with a tile.</summary>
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

    /// <summary>Creates a cell for a prop, without a position yet.</summary>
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
        cellPosition = other.cellPosition;
        cellRotation = other.cellRotation;
        tileType = other.tileType;
        itemType = other.itemType;
        categoryCode = other.categoryCode;
        color = other.color;
        tileId = other.tileId;
        itemId = other.itemId;
        isTiled = other.isTiled;
        editModeColor = other.editModeColor;
        isSet = other.isSet;
        slot = other.slot;
        applyToAll = other.applyToAll;
        isOptional = other.isOptional;
    }
}
