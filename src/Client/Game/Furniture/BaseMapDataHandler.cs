namespace QZ.Core.Maps;

/// <summary>Base class that keeps track of the props in the slots of a room.</summary>
public class BaseMapDataHandler(LobbyPropConfigData configData) : IMapDataHandler
{
    protected List<MapTileDetails> MapTiles = [];
    protected TileMapping tileMapping = [];

    public virtual TileMapping GetCurrentTileMapping() => tileMapping;

    /// <summary>Marks all slots as empty. Their old item ids remain.</summary>
    public virtual void ResetTileMapping()
    {
        foreach (var cell in tileMapping.Values.SelectMany(group => group)) cell.isSet = false;
    }

    public virtual string GetTileMappingKey(MapTileType mapTileType, string? itemType, string? categoryCode) => TileMapping.KeyOf(mapTileType, categoryCode);

    public virtual void Init(TileMapping tileMapping) => this.tileMapping = tileMapping;

    public virtual List<MapTileDetails>? GetEquippedTiles(bool shouldResetMapCollection) => null;

    public virtual void SaveMap(VLPlayerGame? playerGame, string mapKey, string? data) { }

    /// <summary>Puts a prop into one or all slots of its group, if the room has that group. Without an item id, the slots are emptied.</summary>
    public virtual void AddMapTile(MapTileDetails mapTileDetails, bool shouldReset)
    {
        string key = GetTileMappingKey(mapTileDetails.tileType, mapTileDetails.itemType, mapTileDetails.categoryCode);
        if (tileMapping.GetValueOrDefault(key) is not { Count: > 0 } group) return;
        bool fillsGroup = mapTileDetails.isTiled || mapTileDetails.applyToAll;
        List<MapTileDetails> cells = fillsGroup ? group : [Choose(group, mapTileDetails.slot, shouldReset)];
        foreach (var cell in cells)
        {
            cell.tileId = mapTileDetails.tileId;
            cell.isSet = !string.IsNullOrEmpty(mapTileDetails.itemId);
            cell.itemId = mapTileDetails.itemId;
        }
    }

    public virtual Dictionary<string, string>? GetEquippedItems(VLPlayerGame? playerGame, string mapKey) =>
        GetEquippedItems(GetEquippedTiles(shouldResetMapCollection: false));

    public virtual Dictionary<string, string> GetEquippedItems(List<MapTileDetails>? tiles)
    {
        var items = new Dictionary<string, string>();
        foreach (var cell in tiles ?? [])
        {
            if (configData.GetLobbyPropInfoForShortName(cell.itemId) is not { Id: { } id } prop) continue;
            string key = cell is { isTiled: false, slot: > 0 }
                ? EquipSlotKey.ForSlot(EquipSlotKey.kLobby, prop.CategoryCode, cell.slot)
                : EquipSlotKey.ForGroup(EquipSlotKey.kLobby, prop.CategoryCode);
            items[key] = id;
        }
        return items;
    }

    /// <summary>Finds the cell with this slot number, or the first free cell if the number is -1. If there is no such cell, returns the first one.</summary>
    /// <param name="shouldReset">Only for a slot number of -1: true to take the first cell even if it isn't free.</param>
    static MapTileDetails Choose(List<MapTileDetails> group, int slot, bool shouldReset)
    {
        // Slots are numbered from 1.
        if (slot > 0) return group.Find(cell => cell.slot == slot) ?? group[0];
        if (slot < 0 && !shouldReset) return group.Find(cell => !cell.isSet) ?? group[0];
        return group[0];
    }
}
