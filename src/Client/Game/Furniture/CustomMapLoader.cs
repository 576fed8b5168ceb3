using Client;

namespace QZ.Core.Maps;

/// <summary>Shows a decorated room, and redraws it whenever the decoration changes.</summary>
public sealed class CustomMapLoader : Component
{
    [Field] Node m_mapGrid = null!;
    /// <summary>True if <see cref="Init"/> must create a new tile manager, since the present one belongs to a room that has been released.</summary>
    [Field] bool shouldResetMapCollection;
    [Field] List<MapTileType> m_excludeMaps = [];
    [Field] bool allowSaveRoomData;
    [Field] MapTileDetails? m_itemToReplace;
    [Field] bool m_enableSpawnInEditMode = true;
    [Field] bool m_isEditMode;
    [Field] string mapKey = CustomMapManager.kLobbyKey;

    MapTileManager? mapTileManager;
    IMapManager? mapManager;
    VLPlayerGame? playerGame;

    protected override void OnDestroyed() => Release();

    /// <summary>
    /// Switches to a player's room, and clears the last one. The local player's room shares its map manager with the shop, and so shows what is placed there.
    /// </summary>
    public void Setup(VLPlayerGame? playerGame)
    {
        if (mapManager != null && playerGame == this.playerGame) return;
        Release();
        this.playerGame = playerGame;
        bool isSharedWithShop = !m_isEditMode && VLSDKManager.IsMe(playerGame?.playerId);
        var sharedRoom = isSharedWithShop ? GameManager.GetInstance().MapManager : null;
        Init(sharedRoom ?? new CustomMapManager(LobbyPropManager.Instance.GetLobbyPropConfigData(), playerGame, mapKey, m_isEditMode));
    }

    public void Init(IMapManager mapManager)
    {
        this.mapManager = mapManager;
        if (mapTileManager == null || shouldResetMapCollection) mapTileManager = new MapTileManager(m_mapGrid, m_excludeMaps, mapManager);
        shouldResetMapCollection = false;
        mapManager.OnMapUpdated += OnMapUpdated;
    }

    public void LoadMap()
    {
        if (mapTileManager == null || mapManager == null) return;
        mapTileManager.EnableSpawnInEditMode(m_enableSpawnInEditMode);
        mapTileManager.EnableRoomSave(allowSaveRoomData);
        mapTileManager.LoadMap(mapManager.GetCurrentTileMapping(), showPlaceholder: false);
    }

    public void RefreshLobby(VLPlayerGame? playerGame)
    {
        this.playerGame = playerGame;
        mapManager?.RefreshMap(playerGame);
        LoadMap();
    }

    public Dictionary<string, string>? GetEquippedItemDictionary(VLPlayerGame? pg) => mapManager?.GetEquippedItems(pg ?? playerGame);

    public string SaveMap()
    {
        // The loader may not be connected to a room yet.
        if (allowSaveRoomData) Setup(playerGame);
        string text = mapTileManager?.SaveMap() ?? "";
        mapManager?.SaveMap(playerGame, text);
        return text;
    }

    public void ClearMap() => mapTileManager?.ClearTileMap();

    /// <summary>For the room editor: saves the room as it is, and then places the prop that is chosen there in a free slot.</summary>
    public void EquipItem()
    {
        if (m_itemToReplace is not { } item || mapTileManager == null) return;
        // This only saves the room. No prop is placed yet, since the cell's itemId is the short name of its prop, and props are looked up by their full ids.
        mapTileManager.ReplaceItemAtTile(item, item.itemId ?? "");

        const int anyFreeSlot = -1;
        item.slot = anyFreeSlot;
        mapManager?.EquipMapItem(item);
    }

    /// <summary>Clears the last room and ignores its updates from now on.</summary>
    void Release()
    {
        if (mapManager == null) return;
        mapManager.OnMapUpdated -= OnMapUpdated;
        mapTileManager?.ClearTileMap();
        shouldResetMapCollection = true;
    }

    void OnMapUpdated(string mapKey)
    {
        if (mapKey == this.mapKey) LoadMap();
    }
}
