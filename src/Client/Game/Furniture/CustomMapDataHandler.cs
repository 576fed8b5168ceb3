using Protocol;

namespace QZ.Core.Maps;

/// <summary>Keeps track of the slots of a player's room, whose decoration is saved in the player's data.</summary>
public sealed class CustomMapDataHandler(LobbyPropConfigData configData) : BaseMapDataHandler(configData)
{
    /// <summary>Reads the decoration of a room from its owner's data. Returns null if it is missing or invalid, as it may be for another player.</summary>
    public override Dictionary<string, string>? GetEquippedItems(VLPlayerGame? playerGame, string mapKey) =>
        Json.ReadObject(playerGame?.GetCustomInfo(mapKey) as string)?.Where(item => item.Value is string)
            .ToDictionary(item => item.Key, item => (string)item.Value!);

    /// <param name="shouldResetMapCollection">Ignored. Only a room that is being designed has samples that can be reset.</param>
    public override List<MapTileDetails> GetEquippedTiles(bool shouldResetMapCollection) =>
        [.. tileMapping.Values.SelectMany(group => group).Where(cell => cell.isSet)];

    /// <summary>Stores the decoration in the player's data, but only in memory. Nothing is sent to the server.</summary>
    public override void SaveMap(VLPlayerGame? playerGame, string mapKey, string? data)
    {
        if (!string.IsNullOrEmpty(data)) playerGame?.SetCustomInfo(mapKey, data);
    }
}
