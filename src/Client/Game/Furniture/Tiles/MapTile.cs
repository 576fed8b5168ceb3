namespace QZ.Core.Maps;

/// <summary>A tile with one image and a tint. Each tile is a template of its own, whose name begins with "tile_".</summary>
public class MapTile : Component, IMapTile
{
    [Field] public MapTileType type;
    [Field] public string itemType = "";
    [Field] public bool isTiled;
    [Field] public string defaultItemId = "";
    [Field] public string categoryCode = "";
    [Field] public Sprite? sprite;
    [Field] public Color color = Color.White;

    public MapTileType Type => type;
    public string ItemType => itemType;
    public string ColorAsString => Util.GetRGBAColorString(Tint);
    public string TileId => Node.Name;
    public bool IsTiled => isTiled;
    public virtual Color EditModeColor => color;
    public string DefaultItemId => defaultItemId;
    public string CategoryCode => categoryCode;
    public virtual Color Tint => color;

    public virtual Sprite? GetSprite(CellVector position, RoomLayer tilemap) => sprite;
}
