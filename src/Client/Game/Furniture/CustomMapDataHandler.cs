using Protocol;

namespace QZ.Core.Maps;

/// <summary>The slots of a player's room, whose decoration lies in his record.</summary>
public sealed class CustomMapDataHandler(LobbyPropConfigData configData) : BaseMapDataHandler(configData)
{
    /// <summary>The record may be another player's: what cannot be read counts as none.</summary>
    public override Dictionary<string, string>? GetEquippedItems(VLPlayerGame? playerGame, string mapKey) =>
        Json.ReadObject(playerGame?.GetCustomInfo(mapKey) as string)?.Where(item => item.Value is string)
            .ToDictionary(item => item.Key, item => (string)item.Value!);

    public override List<MapTileDetails> GetEquippedTiles(bool shouldResetMapCollection) =>
        [.. tileMapping.Values.SelectMany(group => group).Where(cell => cell.isSet)];

    /// <summary>Into the record at hand only; nothing is sent.</summary>
    public override void SaveMap(VLPlayerGame? playerGame, string mapKey, string? data)
    {
        if (!string.IsNullOrEmpty(data)) playerGame?.SetCustomInfo(mapKey, data);
    }
}
