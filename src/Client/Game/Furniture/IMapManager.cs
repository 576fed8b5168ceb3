using Client;

namespace QZ.Core.Maps;

public delegate void OnMapUpdatedDel(string mapKey);

/// <summary>A player's decorated room. Finds, previews, buys and saves its props.</summary>
public interface IMapManager
{
    /// <param name="callback">Gets the result, the reason of a failure, and the item's id.</param>
    void PurchaseMapItem(string itemId, string itemName, string currencyTypeUsed,
        Action<PurchaseStatus, VLPurchaseFailureReason, string>? callback, string via);
    void EquipMapItem(string itemId, Action<VLAPIResponse<VLPlayerGame>>? callback, bool raiseMapUpdateEvent);
    void PreviewEquipMapItem(string itemId);
    void RemovePreviewItem(string itemId);
    bool CanPlaceItem(string itemId);
    bool IsMapItemEquipped(string itemId);
    Dictionary<string, string>? GetEquippedItems(VLPlayerGame? playerGame);
    List<MapTileDetails>? GetEquippedTiles(bool shouldResetMapCollection);
    void SaveMap(VLPlayerGame? playerGame, string data);
    void EquipMapItem(MapTileDetails mapTileDetails);
    TileMapping? GetLobbyRoomData(int numRooms);
    string? GetEquipSlotKey(int slot, LobbyPropInfo? lobbyPropInfo, string prefix);
    OnMapUpdatedDel? OnMapUpdated { get; set; }
    TileMapping GetCurrentTileMapping();
    void RefreshMap(VLPlayerGame? playerGame);
    Vector3 GetMapItemPos(LobbyPropInfo? lobbyPropInfo);
    TileAvailabilityDetails GetTileAvailabilityDetails(LobbyPropInfo? lobbyPropInfo);
}
