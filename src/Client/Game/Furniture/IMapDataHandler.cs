/*
 * Links the forms that a room's decoration takes: text in a player's data, item ids by slot key, a
 * list of cells, and the TileMapping passed to Init.
 */
namespace QZ.Core.Maps;

/// <summary>Keeps track of the props in the slots of one room.</summary>
public interface IMapDataHandler
{
    void Init(TileMapping tileMapping);
    /// <summary>
    /// In EditorMapDataHandler, true or an empty list starts again from the sample room, and isSet
    /// is cleared on each returned cell, so MapTileManager.GetCurrentLobbyItems skips them.
    /// </summary>
    List<MapTileDetails>? GetEquippedTiles(bool shouldResetMapCollection);
    Dictionary<string, string>? GetEquippedItems(VLPlayerGame? playerGame, string mapKey);
    Dictionary<string, string> GetEquippedItems(List<MapTileDetails>? tiles);
    void SaveMap(VLPlayerGame? playerGame, string mapKey, string? data);
    void AddMapTile(MapTileDetails mapTileDetails, bool shouldReset);
    TileMapping GetCurrentTileMapping();
    void ResetTileMapping();
    string GetTileMappingKey(MapTileType mapTileType, string? itemType, string? categoryCode);
}
