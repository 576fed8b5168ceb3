using Client;

namespace QZ.Core.Maps;

public delegate void OnMapUpdatedDel(string mapKey);

/// <summary>A player's decorated room. Finds, previews, buys and saves its props.</summary>
public interface IMapManager
{
    /// <param name="callback">Gets the result, the reason of a failure, and the item's id.</param>
    void PurchaseMapItem(string itemId, string itemName, string currencyTypeUsed,
        Action<PurchaseStatus, VLPurchaseFailureReason, string>? callback, string via);

    /// <summary>Places an item in the room, and saves the room on the server.</summary>
    void EquipMapItem(string itemId, Action<VLAPIResponse<VLPlayerGame>>? callback, bool raiseMapUpdateEvent);

    /// <summary>Shows an item in the room without saving it.</summary>
    void PreviewEquipMapItem(string itemId);
    void RemovePreviewItem(string itemId);
    bool CanPlaceItem(string itemId);
    bool IsMapItemEquipped(string itemId);

    /// <summary>Returns the ids of the items in a player's room, by the keys of their slots.</summary>
    Dictionary<string, string>? GetEquippedItems(VLPlayerGame? playerGame);

    /// <param name="shouldResetMapCollection">True to begin again with the sample room. Ignored unless the room is open in editor mode.</param>
    List<MapTileDetails>? GetEquippedTiles(bool shouldResetMapCollection);

    /// <summary>Stores the decoration in the client's copy of the player's data. Nothing is sent to the server.</summary>
    void SaveMap(VLPlayerGame? playerGame, string data);

    /// <summary>Places a prop without saving the room.</summary>
    void EquipMapItem(MapTileDetails mapTileDetails);

    /// <summary>Reads the slots of an undecorated room from its file; null if there is none.</summary>
    /// <param name="numRooms">Number in the name of the file; 1 for the lobby.</param>
    TileMapping? GetLobbyRoomData(int numRooms);

    /// <summary>Returns the key under which the player's data contains the item in a slot, such as "slot_lb_tble_2"; null without a prop.</summary>
    /// <param name="prefix">Kind of room; "lb" for a lobby.</param>
    string? GetEquipSlotKey(int slot, LobbyPropInfo? lobbyPropInfo, string prefix);
    OnMapUpdatedDel? OnMapUpdated { get; set; }
    TileMapping GetCurrentTileMapping();
    void RefreshMap(VLPlayerGame? playerGame);

    /// <summary>Position of a prop in the room. If the prop isn't there, the position is far outside.</summary>
    Vector3 GetMapItemPos(LobbyPropInfo? lobbyPropInfo);
    TileAvailabilityDetails GetTileAvailabilityDetails(LobbyPropInfo? lobbyPropInfo);
}
