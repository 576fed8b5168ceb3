namespace QZ.Core.Maps;

/// <summary>Base class that keeps track of the props in the slots of a room.</summary>
public class BaseMapDataHandler(LobbyPropConfigData configData) : IMapDataHandler
{
    protected List<MapTileDetails> MapTiles = [];
    protected TileMapping tileMapping = [];

    public virtual TileMapping GetCurrentTileMapping() => tileMapping;

    public virtual void ResetTileMapping()
    {
        foreach (var cell in tileMapping.Values.SelectMany(group => group)) cell.isSet = false;
    }

    public virtual string GetTileMappingKey(MapTileType mapTileType, string? itemType, string? categoryCode) => TileMapping.KeyOf(mapTileType, categoryCode);

    public virtual void Init(TileMapping tileMapping) => this.tileMapping = tileMapping;

    public virtual List<MapTileDetails>? GetEquippedTiles(bool shouldResetMapCollection) => null;

    public virtual void SaveMap(VLPlayerGame? playerGame, string mapKey, string? data) { }

    /// <summary>Puts a prop into one or all slots of its group, if the room has that group. Without an item id, it empties them.</summary>
    public virtual void AddMapTile(MapTileDetails mapTileDetails, bool shouldReset)
    {
        if (tileMapping.GetValueOrDefault(GetTileMappingKey(mapTileDetails.tileType,
            mapTileDetails.itemType, mapTileDetails.categoryCode)) is not { Count: > 0 } group)
            return;
        foreach (var cell in mapTileDetails.isTiled || mapTileDetails.applyToAll ? group : [Choose(group, mapTileDetails.slot, shouldReset)])
            (cell.itemId, cell.tileId, cell.isSet) = (mapTileDetails.itemId, mapTileDetails.tileId, !string.IsNullOrEmpty(mapTileDetails.itemId));
    }

    public virtual Dictionary<string, string>? GetEquippedItems(VLPlayerGame? playerGame, string mapKey) => GetEquippedItems(GetEquippedTiles(false));

    public virtual Dictionary<string, string> GetEquippedItems(List<MapTileDetails>? tiles)
    {
        var items = new Dictionary<string, string>();
        foreach (var cell in tiles ?? [])
        {
            if (configData.GetLobbyPropInfoForShortName(cell.itemId) is not { Id: { } id } prop) continue;
            items[cell is { isTiled: false, slot: > 0 }
                ? EquipSlotKey.ForSlot(EquipSlotKey.kLobby, prop.CategoryCode, cell.slot)
                : EquipSlotKey.ForGroup(EquipSlotKey.kLobby, prop.CategoryCode)] = id;
        }
        return items;
    }

    static MapTileDetails Choose(List<MapTileDetails> group, int slot, bool shouldReset) =>
        group.Find(cell => slot < 0 ? shouldReset || !cell.isSet : slot > 0 && cell.slot == slot) ?? group[0];
}
