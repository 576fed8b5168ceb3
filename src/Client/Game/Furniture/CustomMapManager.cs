using System.Globalization;
using Client;
using Protocol;

namespace QZ.Core.Maps;

/// <summary>A player's room: knows which prop is in which slot, and previews, buys and saves props.</summary>
public sealed class CustomMapManager : IMapManager
{
    /// <summary>Key of the lobby's decoration in a player's record.</summary>
    public const string kLobbyKey = "lobby";

    static readonly Vector3 sNowhere = new(-1000);

    readonly LobbyPropConfigData configData;
    readonly IMapDataHandler mapDataHandler;
    readonly string mapKey;
    TileMapping? tileMapping;
    VLPlayerGame? playerGame;

    public CustomMapManager(LobbyPropConfigData config, VLPlayerGame? playerGame, string mapKey, bool isEditorMode)
    {
        configData = config;
        this.playerGame = playerGame;
        this.mapKey = mapKey;
        mapDataHandler = isEditorMode ? new EditorMapDataHandler(config) : new CustomMapDataHandler(config);
        SetTileMappingForLobby();
        mapDataHandler.Init(GetCurrentLobbyRoomData());
        if (!isEditorMode) EquipDefaultMap(playerGame);
    }

    public OnMapUpdatedDel? OnMapUpdated { get; set; }

    /// <summary>The latest record of the room's owner. The local player's record may have been replaced since the room was created.</summary>
    VLPlayerGame? Saved
    {
        get
        {
            if (!VLSDKManager.IsMe(playerGame?.playerId)) return playerGame;
            return VLSDKManager.CurrentPlayerGame ?? playerGame;
        }
    }

    public TileMapping? GetLobbyRoomData(int numRooms) =>
        LoadMap(Util.ReadTextFromFileOrResource(string.Create(CultureInfo.InvariantCulture, $"CustomMap/map_room{numRooms}")));

    /// <summary>Parses the layout of a room; null if the text contains no layer.</summary>
    public static TileMapping? LoadMap(string? roomDataString)
    {
        TileMapping? mapping = null;
        foreach (string section in roomDataString?.Split('&') ?? [])
        {
            var layer = new CustomMap();
            layer.Deserialize(section);
            if (layer.AllTiles is { } tiles) mapping = AppendMapTileDictionary(tiles, mapping);
        }
        return mapping;
    }

    public static TileMapping AppendMapTileDictionary(List<MapTileDetails> mapTiles, TileMapping? mapTileDictionary)
    {
        mapTileDictionary ??= [];
        foreach (var tile in mapTiles)
        {
            string key = TileMapping.KeyOf(tile.tileType, tile.categoryCode);
            if (!mapTileDictionary.TryGetValue(key, out var group)) mapTileDictionary[key] = group = [];
            tile.isTiled |= tile.tileType is MapTileType.Floor or MapTileType.Wall;
            tile.slot = group.Count == 0 ? 1 : group[^1].slot + 1;
            group.Add(tile);
        }
        return mapTileDictionary;
    }

    public static MapTileType GetMapTileType(string? itemType, string? categoryCode) => (itemType, categoryCode) switch
    {
        ("floor", _) => MapTileType.Floor,
        ("wall", _) => MapTileType.Wall,
        ("floorprop", _) => MapTileType.FloorDecor,
        ("wallprop", _) => MapTileType.WallDecor,
        // The host's drum, the wardrobe and the like are as large as furniture, and on the same layer.
        ("furniture", _) or ("lobbyprop", "host" or "wdrb" or "flri") => MapTileType.Prop,
        _ => MapTileType.PropItems,
    };

    public string? GetEquipSlotKey(int slot, LobbyPropInfo? lobbyPropInfo, string prefix) => lobbyPropInfo switch
    {
        null => null,
        { IsTiledAsset: true } or { ApplyToAll: true } => EquipSlotKey.ForGroup(prefix, lobbyPropInfo.CategoryCode),
        _ => EquipSlotKey.ForSlot(prefix, lobbyPropInfo.CategoryCode, slot),
    };

    public string? GetEquipSlotKeyForItemId(int slot, string itemId, string prefix) => GetEquipSlotKey(slot, configData.GetLobbyPropInfoFor(itemId), prefix);

    /// <param name="key">Key of the prop's slot. If it is empty, a slot is chosen when the prop is placed.</param>
    public MapTileDetails? GetDefaultDetailsForItem(string itemId, string key) =>
        configData.GetLobbyPropInfoFor(itemId) is { } prop ? MapTileDetails.Of(prop, EquipSlotKey.SlotOf(key)) : null;

    /// <summary>
    /// The props of a lobby that its owner hasn't changed yet, by the keys of their slots. They are the free rewards of the first level. A reward's position
    /// in the list is its slot number.
    /// </summary>
    public Dictionary<string, string>? GetBaseLobbyItemsToEquip()
    {
        if (LevelManager.Instance.LevelConfigData.GetLevelInfoForXP(0) is not { } first) return null;
        var items = new Dictionary<string, string>();
        foreach (var (index, itemId) in (first.RewardData?.FreeRewards ?? []).Index())
            if (GetEquipSlotKeyForItemId(index + 1, itemId, EquipSlotKey.kLobby) is { } key) items[key] = itemId;
        return items;
    }

    public Dictionary<string, string>? GetEquippedItems(VLPlayerGame? playerGame) =>
        mapDataHandler.GetEquippedItems(playerGame, mapKey) ?? GetBaseLobbyItemsToEquip();
    public List<MapTileDetails>? GetEquippedTiles(bool shouldResetMapCollection) => mapDataHandler.GetEquippedTiles(shouldResetMapCollection);
    public TileMapping GetCurrentTileMapping() => mapDataHandler.GetCurrentTileMapping();
    public void SaveMap(VLPlayerGame? playerGame, string data) => mapDataHandler.SaveMap(playerGame, mapKey, data);
    public void EquipMapItem(MapTileDetails mapTileDetails) => mapDataHandler.AddMapTile(mapTileDetails, shouldReset: false);

    public void RefreshMap(VLPlayerGame? playerGame)
    {
        this.playerGame = playerGame;
        Place(GetEquippedItems(playerGame));
    }

    public void EquipMapItem(string itemId, Action<VLAPIResponse<VLPlayerGame>>? callback, bool raiseMapUpdateEvent)
    {
        if (GetDefaultDetailsForItem(itemId, key: "") is { } cell) EquipMapItem(cell);
        Save(mapDataHandler.GetEquippedItems(GetEquippedTiles(shouldResetMapCollection: false)), raiseMapUpdateEvent, callback);
    }

    /// <summary>Saves a whole decoration on the server, without placing its props in the room.</summary>
    public void EquipMapItems(Dictionary<string, string>? equippedItems, Action<VLAPIResponse<VLPlayerGame>>? callback) =>
        Save(equippedItems, raiseMapUpdateEvent: true, callback);

    public void PreviewEquipMapItem(string itemId)
    {
        if (GetDefaultDetailsForItem(itemId, key: "") is { } cell)
        {
            GameManager.GetInstance().currentPreviewLobbyItem = cell.itemId ?? "";
            EquipMapItem(cell);
        }
        if (playerGame != null) OnMapUpdated?.Invoke(mapKey);
    }

    public void RemovePreviewItem(string itemId)
    {
        var tried = CellOf(configData.GetLobbyPropInfoFor(itemId));
        tried?.isSet = false;
    }

    public bool CanPlaceItem(string itemId) => GetTileAvailabilityDetails(configData.GetLobbyPropInfoFor(itemId)).vacantSlot > 0;

    public TileAvailabilityDetails GetTileAvailabilityDetails(LobbyPropInfo? lobbyPropInfo)
    {
        // A prop that isn't in the list of props has no slots.
        var slots = SlotsFor(configData.GetLobbyPropInfoFor(lobbyPropInfo?.Id));
        return new(slots.Count, slots.Count(cell => !cell.isSet), lobbyPropInfo);
    }

    public bool IsMapItemEquipped(string itemId) => GetEquippedItems(Saved)?.ContainsValue(itemId) == true;

    public Vector3 GetMapItemPos(LobbyPropInfo? lobbyPropInfo)
    {
        if (CellOf(lobbyPropInfo) is not { } cell) return sNowhere;
        var at = cell.cellPosition;
        return new(at.x, at.y, at.z);
    }

    public void PurchaseMapItem(LobbyPropInfo propInfo, string currencyTypeUsed,
        Action<PurchaseStatus, VLPurchaseFailureReason, string>? callback, string via) =>
        PurchaseMapItem(propInfo.Id ?? "", propInfo.Name ?? "", currencyTypeUsed, callback, via);

    public void PurchaseMapItem(string itemId, string itemName, string currencyTypeUsed,
        Action<PurchaseStatus, VLPurchaseFailureReason, string>? callback, string via) =>
        PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            itemId = itemId,
            itemName = itemName,
            currencyTypeUsed = currencyTypeUsed,
            callback = response => callback?.Invoke(response.PurchaseStatus, response.FailureReason, itemId),
        }, via);

    void SetTileMappingForLobby() => tileMapping = GetLobbyRoomData(numRooms: 1);

    /// <summary>A copy of the room's slots for the data handler. The cells are shared, so <see cref="SlotsFor"/> sees what the handler places.</summary>
    TileMapping GetCurrentLobbyRoomData() => tileMapping is null ? [] : new(tileMapping);

    /// <summary>Places the owner's props, or else the free ones of the first level. If the local player has saved an empty room, saves the free ones.</summary>
    void EquipDefaultMap(VLPlayerGame? record)
    {
        // If no decoration has ever been saved, these are already the free props.
        var items = GetEquippedItems(record);
        if (items is { Count: > 0 })
        {
            Place(items);
            return;
        }
        // An empty decoration has been saved.
        if (GetBaseLobbyItemsToEquip() is not { } freeItems) return;
        // The props are placed even if the server couldn't save them.
        if (record != null && VLSDKManager.IsMe(record.playerId)) Send(record, freeItems, _ => Place(freeItems));
        else Place(freeItems);
    }

    /// <summary>Goes back to the saved decoration. Otherwise a prop that couldn't be saved would stay, and be saved with the next one.</summary>
    void Restore()
    {
        mapDataHandler.ResetTileMapping();
        EquipDefaultMap(Saved);
    }

    void Place(Dictionary<string, string>? items)
    {
        foreach (var (key, itemId) in items ?? [])
            if (GetDefaultDetailsForItem(itemId, key) is { } cell) EquipMapItem(cell);
    }

    /// <summary>The cell that holds a prop; null if there is none. Cells know their props by the short name.</summary>
    MapTileDetails? CellOf(LobbyPropInfo? prop) => SlotsFor(prop).Find(cell => cell.itemId == prop?.ShortName);

    List<MapTileDetails> SlotsFor(LobbyPropInfo? prop)
    {
        if (prop is null) return [];
        string key = TileMapping.KeyOf(GetMapTileType(prop.Type, prop.CategoryCode), prop.CategoryCode);
        return tileMapping?.GetValueOrDefault(key) ?? [];
    }

    void Save(Dictionary<string, string>? items, bool raiseMapUpdateEvent, Action<VLAPIResponse<VLPlayerGame>>? callback)
    {
        if (items is null || playerGame is null)
        {
            callback?.Invoke(new VLAPIResponse<VLPlayerGame>(Api.ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE));
            return;
        }
        Send(playerGame, items, response =>
        {
            if (response is { IsSuccess: true, Response: { } saved }) playerGame = saved;
            if (!response.IsSuccess) Restore();
            if (raiseMapUpdateEvent) OnMapUpdated?.Invoke(mapKey);
            callback?.Invoke(response);
        });
    }

    void Send(VLPlayerGame record, Dictionary<string, string> items, Action<VLAPIResponse<VLPlayerGame>> callback) =>
        VLSDKManager.Instance.UpdatePlayerGameCustomInfo(record.playerId, VLConstants.ClientGameId,
            new Dictionary<string, string> { [mapKey] = Json.Write(items) }, callback);
}
