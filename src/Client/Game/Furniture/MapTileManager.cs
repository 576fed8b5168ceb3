using Client;
using Protocol;

namespace QZ.Core.Maps;

/// <summary>Draws a room: paints floor and walls, places the props on their layers, and reads the layers back.</summary>
/// <param name="excludedMaps">Layers that are never cleared. If this is null, no layer ever is.</param>
public sealed class MapTileManager(Node grid, List<MapTileType>? excludedMaps, IMapManager? mapManager)
{
    readonly RoomLayer[] mapCollection = grid.GetAllBelow<RoomLayer>(inactive: true);
    readonly Dictionary<string, IMapTile> cachedTileAsset = [];
    bool spawnPrefab = true;

    /// <summary>Number of times that the room was cleared. Tiles and props that were requested before the last time are dropped when they arrive.</summary>
    int mClearCount;

    public bool allowSaveRoomData { get; private set; }

    static LobbyPropManager Props => LobbyPropManager.Instance;

    public void EnableSpawnInEditMode(bool value) => spawnPrefab = value;
    public void EnableRoomSave(bool value) => allowSaveRoomData = value;

    public static MapTileType GetTileType(string layerName) => Array.Find(Enum.GetValues<MapTileType>(), type => GetMapId(type) == layerName);
    public static string GetMapId(MapTileType type) => type is >= MapTileType.GhostBarrier and <= MapTileType.Grass ? type.ToString() : "";

    public RoomLayer? GetTilemap(MapTileType tileType) =>
        GetMapId(tileType) is { Length: > 0 } name ? Array.Find(mapCollection, layer => layer.IsAlive() && layer.Node.Name == name) : null;

    public void LoadMap(TileMapping? tileMapping, bool showPlaceholder)
    {
        ClearTileMap();
        SetupTileMap(tileMapping, showPlaceholder);
    }

    public void ClearTileMap()
    {
        mClearCount++;
        foreach (var layer in mapCollection.Where(layer => layer.IsAlive() && excludedMaps?.Contains(layer.Type) == false))
        {
            ClearSpawnedObjects(layer);
            layer.ClearAllTiles();
        }
    }

    public static void ClearSpawnedObjects(RoomLayer layer) => layer.RemoveProps();

    public void SetupTileMap(TileMapping? tileMapping, bool showPlaceholder)
    {
        foreach (var (key, group) in tileMapping ?? [])
        {
            if (group.Count == 0 || GetTilemap(TileMapping.LayerOf(key)) is not { } layer) continue;
            var cells = Util.Shuffle(group);
            if (cells[0].isTiled) PaintGroup(layer, cells);
            else
            {
                // Props are removed by name. If this came second, it could remove one that has just been placed in another slot.
                foreach (var cell in cells.Where(cell => !cell.isSet)) ClearTile(layer, cell, showPlaceholder, false);
                foreach (var cell in cells.Where(cell => cell.isSet)) LoadTileDetails(layer, cell);
            }
        }
    }

    public void LoadTileDetails(RoomLayer? layer, MapTileDetails record)
    {
        if (layer == null) return;
        if (record.isTiled) SetTileInTileMap(layer, record);
        else if (spawnPrefab) SetGameObjectInTileMap(layer, record);
    }

    public void DownloadTileAsset(string tileId, Action<AssetDownloadStatus, IMapTile?>? callback)
    {
        if (cachedTileAsset.TryGetValue(tileId, out var cached))
        {
            callback?.Invoke(AssetDownloadStatus.SUCCESS, cached);
            return;
        }
        AssetDLCManager.InstantiateObject(tileId, grid, (status, made) =>
        {
            var tile = (made as Node)?.Get<IMapTile>();
            if (status == AssetDownloadStatus.SUCCESS && tile != null) cachedTileAsset[tileId] = tile;
            callback?.Invoke(status, tile);
        });
    }

    public void SetTileInTileMap(RoomLayer layer, MapTileDetails record) => WithTile(layer, record.tileId ?? "", tile => SetTileBase(layer, record, tile));

    public void SetGameObjectInTileMap(RoomLayer layer, MapTileDetails record)
    {
        int clearCount = mClearCount;
        string itemId = record.itemId ?? "";
        AssetDLCManager.InstantiateObject(itemId, layer.Node, (status, made) =>
        {
            if (made is not Node prop) return;
            if (status != AssetDownloadStatus.SUCCESS || !layer.IsAlive() || clearCount != mClearCount)
            {
                prop.Destroy();
                return;
            }
            prop.Name = itemId;
            layer.PutProp(prop, record.cellPosition);
            if (GameManager.GetInstance().currentPreviewLobbyItem == itemId) prop.Get<ItemAnimationScript>()?.PlayAnimation();
        });
    }

    public static void SetTileBase(RoomLayer layer, MapTileDetails record, IMapTile? tile)
    {
        if (tile != null) layer.SetTile(record.cellPosition, tile, record.cellRotation);
    }

    /// <summary>Paints all these cells with a new tile, or clears them if its id is empty.</summary>
    public static void SetTiledTiles(RoomLayer layer, List<MapTileDetails> records, string newTileId, IMapTile? newTile)
    {
        foreach (var record in records)
        {
            record.tileId = newTileId;
            record.isTiled = true;
            if (newTileId.Length == 0) layer.SetTile(record.cellPosition, null);
            else SetTileBase(layer, record, newTile);
        }
    }

    /// <summary>Paints all cells of the layer that have the same kind of floor or wallpaper as the record.</summary>
    public static void SetTiledTiles(RoomLayer layer, MapTileDetails record, string newTileId, IMapTile? newTile)
    {
        if (!record.isTiled) return;
        List<MapTileDetails> alike = [.. layer.Cells
            .Where(cell => (cell.Tile.Type, cell.Tile.ItemType, cell.Tile.CategoryCode) == (record.tileType, record.itemType, record.categoryCode))
            .Select(cell => new MapTileDetails { cellPosition = cell.Position })];
        SetTiledTiles(layer, alike, newTileId, newTile);
    }

    public static void ClearTile(RoomLayer layer, MapTileDetails record, bool showPlaceholder, bool dropTileAlpha)
    {
        if (record.isTiled)
        {
            SetTiledTiles(layer, record, "", null);
            return;
        }
        layer.RemoveProp(record.itemId);
        if (dropTileAlpha) layer.HideTile(record.cellPosition);
        else if (!showPlaceholder) layer.SetTile(record.cellPosition, null);
    }

    public static IEnumerable<MapTileDetails> GetMapTiles(RoomLayer? tileMap) => tileMap is null ? [] : tileMap.Cells.Select(cell =>
    {
        var record = MapTileDetails.Of(cell.Tile, tileMap.Type, cell.Position);
        record.cellRotation = cell.Rotation;
        record.isTiled = cell.Tile.IsTiled;
        return record;
    });

    /// <summary>Writes all layers as the text of a room's layout.</summary>
    public string SerializeMapInEditMode() =>
        string.Concat(mapCollection.Select(layer => new CustomMap { AllTiles = [.. GetMapTiles(layer)] }.Serialize(excludedMaps) + "&"));

    public string SaveMap() => Json.Write(GetCurrentLobbyItems());

    public Dictionary<string, string> GetCurrentLobbyItems()
    {
        var items = new Dictionary<string, string>();
        foreach (var record in mapManager?.GetEquippedTiles(false) ?? [])
        {
            if (record is not { isSet: true, itemId.Length: > 0 } || Props.GetLobbyPropInfoForShortName(record.itemId) is not { Id: { } id } prop) continue;
            if (mapManager!.GetEquipSlotKey(record.slot, prop, EquipSlotKey.kLobby) is { } key) items[key] = id;
        }
        return items;
    }

    public static List<MapTileDetails> GetEquippedItemAsTiles(Dictionary<string, string> equippedItems) =>
    [
        .. from item in equippedItems
           let prop = Props.GetLobbyPropInfoFor(item.Value)
           where EquipSlotKey.IsOfLobby(item.Key) && prop is { IsSupportedByClient: true }
           select MapTileDetails.Of(prop, EquipSlotKey.SlotOf(item.Key)),
    ];

    /// <summary>Places an item. Returns -1, since the room chooses the slot itself.</summary>
    public int ReplaceItemAtTile(MapTileDetails record, string itemId)
    {
        mapManager?.EquipMapItem(itemId, null, true);
        return -1;
    }

    void PaintGroup(RoomLayer layer, List<MapTileDetails> cells)
    {
        string tileId = LobbyPropInfo.TileOf(cells[0].itemId);
        if (string.IsNullOrEmpty(cells[0].itemId)) SetTiledTiles(layer, cells, "", null);
        else WithTile(layer, tileId, tile => SetTiledTiles(layer, cells, tileId, tile));
    }

    void WithTile(RoomLayer layer, string tileId, Action<IMapTile> paint)
    {
        int clearCount = mClearCount;
        DownloadTileAsset(tileId, (status, tile) =>
        {
            bool isStillNeeded = layer.IsAlive() && clearCount == mClearCount;
            if (isStillNeeded && status == AssetDownloadStatus.SUCCESS && tile != null) paint(tile);
        });
    }
}
