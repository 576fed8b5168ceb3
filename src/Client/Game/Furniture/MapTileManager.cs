using Client;
using Protocol;

namespace QZ.Core.Maps;

/// <summary>Draws a room: paints floor and walls, places the props on their layers, and reads the layers back.</summary>
/// <param name="excludedMaps">Layers that are never cleared, and not written into a layout. If null, no layer is cleared and all are written.</param>
public sealed class MapTileManager(Node grid, List<MapTileType>? excludedMaps, IMapManager? mapManager)
{
    readonly RoomLayer[] mapCollection = grid.GetAllBelow<RoomLayer>(includeInactive: true);
    readonly Dictionary<string, IMapTile> cachedTileAsset = [];
    bool spawnPrefab = true;

    /// <summary>Number of times that the room was cleared. Tiles and props that were requested before the last clearing are dropped when they arrive.</summary>
    int mClearCount;

    public bool allowSaveRoomData { get; private set; }

    static LobbyPropManager Props => LobbyPropManager.Instance;

    /// <summary>Sets whether props are placed. Despite its name, this isn't only for the editor. Floor and walls are always painted.</summary>
    public void EnableSpawnInEditMode(bool value) => spawnPrefab = value;
    public void EnableRoomSave(bool value) => allowSaveRoomData = value;

    public static MapTileType GetTileType(string layerName) => Array.Find(Enum.GetValues<MapTileType>(), type => GetMapId(type) == layerName);

    /// <summary>Name of the layer's node; empty for <see cref="MapTileType.None"/>, which is no layer.</summary>
    public static string GetMapId(MapTileType type) => type is >= MapTileType.GhostBarrier and <= MapTileType.Grass ? type.ToString() : "";

    public RoomLayer? GetTilemap(MapTileType tileType)
    {
        string name = GetMapId(tileType);
        return name.Length == 0 ? null : Array.Find(mapCollection, layer => layer.IsAlive() && layer.Node.Name == name);
    }

    public void LoadMap(TileMapping? tileMapping, bool showPlaceholder)
    {
        ClearTileMap();
        SetupTileMap(tileMapping, showPlaceholder);
    }

    public void ClearTileMap()
    {
        mClearCount++;
        if (excludedMaps is null) return;
        foreach (var layer in mapCollection)
        {
            if (!layer.IsAlive() || excludedMaps.Contains(layer.Type)) continue;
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
            // The props appear in random order. In a tiled group the order doesn't matter, since all its cells have the same item.
            var cells = Util.Shuffle(group);
            if (cells[0].isTiled)
            {
                PaintGroup(layer, cells);
                continue;
            }
            // Props are removed by name, so the free slots come first. Otherwise, a prop that has just been placed in another slot could be removed.
            foreach (var cell in cells.Where(cell => !cell.isSet)) ClearTile(layer, cell, showPlaceholder, dropTileAlpha: false);
            foreach (var cell in cells.Where(cell => cell.isSet)) LoadTileDetails(layer, cell);
        }
    }

    public void LoadTileDetails(RoomLayer? layer, MapTileDetails cell)
    {
        if (layer == null) return;
        if (cell.isTiled) SetTileInTileMap(layer, cell);
        else if (spawnPrefab) SetGameObjectInTileMap(layer, cell);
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

    public void SetTileInTileMap(RoomLayer layer, MapTileDetails cell) => WithTile(layer, cell.tileId ?? "", tile => SetTileBase(layer, cell, tile));

    public void SetGameObjectInTileMap(RoomLayer layer, MapTileDetails cell)
    {
        int clearCount = mClearCount;
        string itemId = cell.itemId ?? "";
        AssetDLCManager.InstantiateObject(itemId, layer.Node, (status, made) =>
        {
            if (made is not Node prop) return;
            bool isStillNeeded = layer.IsAlive() && clearCount == mClearCount;
            if (status != AssetDownloadStatus.SUCCESS || !isStillNeeded)
            {
                prop.Destroy();
                return;
            }
            prop.Name = itemId;
            layer.PutProp(prop, cell.cellPosition);
            if (GameManager.GetInstance().currentPreviewLobbyItem == itemId) prop.Get<ItemAnimationScript>()?.PlayAnimation();
        });
    }

    public static void SetTileBase(RoomLayer layer, MapTileDetails cell, IMapTile? tile)
    {
        if (tile != null) layer.SetTile(cell.cellPosition, tile, cell.cellRotation);
    }

    /// <summary>Paints all these cells with a new tile, or clears them if its id is empty.</summary>
    public static void SetTiledTiles(RoomLayer layer, List<MapTileDetails> cells, string newTileId, IMapTile? newTile)
    {
        foreach (var cell in cells)
        {
            cell.tileId = newTileId;
            cell.isTiled = true;
            if (newTileId.Length == 0) layer.SetTile(cell.cellPosition, null);
            else SetTileBase(layer, cell, newTile);
        }
    }

    /// <summary>Paints all cells of the layer that have the same kind of floor or wallpaper as the given cell.</summary>
    public static void SetTiledTiles(RoomLayer layer, MapTileDetails cell, string newTileId, IMapTile? newTile)
    {
        if (!cell.isTiled) return;
        var alike = layer.Cells.Where(painted => IsAlike(painted.Tile));
        SetTiledTiles(layer, [.. alike.Select(painted => new MapTileDetails { cellPosition = painted.Position })], newTileId, newTile);

        bool IsAlike(IMapTile tile) => tile.Type == cell.tileType && tile.ItemType == cell.itemType && tile.CategoryCode == cell.categoryCode;
    }

    /// <summary>Removes a prop from its cell, or a kind of floor or wallpaper from the whole layer.</summary>
    /// <param name="showPlaceholder">True to keep the tile that marks the place of the prop.</param>
    /// <param name="dropTileAlpha">True to hide that tile, but keep it in the layer.</param>
    public static void ClearTile(RoomLayer layer, MapTileDetails cell, bool showPlaceholder, bool dropTileAlpha)
    {
        if (cell.isTiled)
        {
            SetTiledTiles(layer, cell, newTileId: "", newTile: null);
            return;
        }
        layer.RemoveProp(cell.itemId);
        if (dropTileAlpha) layer.HideTile(cell.cellPosition);
        else if (!showPlaceholder) layer.SetTile(cell.cellPosition, null);
    }

    public static IEnumerable<MapTileDetails> GetMapTiles(RoomLayer? tileMap)
    {
        if (tileMap is null) yield break;
        foreach (var painted in tileMap.Cells)
        {
            var cell = MapTileDetails.Of(painted.Tile, tileMap.Type, painted.Position);
            cell.cellRotation = painted.Rotation;
            cell.isTiled = painted.Tile.IsTiled;
            yield return cell;
        }
    }

    /// <summary>Writes all layers, except for the excluded ones, as the text of a room's layout.</summary>
    public string SerializeMapInEditMode()
    {
        return string.Concat(mapCollection.Select(Write));

        string Write(RoomLayer layer)
        {
            var map = new CustomMap { AllTiles = [.. GetMapTiles(layer)] };
            return map.Serialize(excludedMaps) + "&";
        }
    }

    public string SaveMap() => Json.Write(GetCurrentLobbyItems());

    public Dictionary<string, string> GetCurrentLobbyItems()
    {
        var items = new Dictionary<string, string>();
        foreach (var cell in mapManager?.GetEquippedTiles(shouldResetMapCollection: false) ?? [])
        {
            if (cell is not { isSet: true, itemId.Length: > 0 }) continue;
            if (Props.GetLobbyPropInfoForShortName(cell.itemId) is not { Id: { } id } prop) continue;
            if (mapManager!.GetEquipSlotKey(cell.slot, prop, EquipSlotKey.kLobby) is { } key) items[key] = id;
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

    /// <summary>Places an item and saves the room on the server. Returns -1, since the room chooses the slot itself.</summary>
    public int ReplaceItemAtTile(MapTileDetails cell, string itemId)
    {
        mapManager?.EquipMapItem(itemId, callback: null, raiseMapUpdateEvent: true);
        return -1;
    }

    void PaintGroup(RoomLayer layer, List<MapTileDetails> cells)
    {
        string tileId = LobbyPropInfo.TileOf(cells[0].itemId);
        if (string.IsNullOrEmpty(cells[0].itemId)) SetTiledTiles(layer, cells, newTileId: "", newTile: null);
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
