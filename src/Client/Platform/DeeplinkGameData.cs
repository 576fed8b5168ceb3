using Protocol.Rooms;

namespace Client;

/// <summary>Details of a room, from a link, an invitation or a friend's status.</summary>
public sealed class DeeplinkGameData(IReadOnlyDictionary<string, object?> data)
{
    public const string modeKey = "mode", mapKey = "map", canPlayKey = "canPlay", joinTypeKey = "jtype", isSpectatorKey = "isSpectator", eventIdKey = "eventId";

    public GameMode mode { get; } = (GameMode)Number(data, modeKey);
    public GameMap map { get; } = (GameMap)Number(data, mapKey);
    public bool canJoinAsPlayer { get; } = data.GetValueOrDefault(canPlayKey) is not false;
    public JoinType joinType { get; } = ReadJoinType(data);
    public bool isSpectator { get; } = data.GetValueOrDefault(isSpectatorKey) is true;
    public string eventId { get; } = data.GetValueOrDefault(eventIdKey) as string ?? "";

    static JoinType ReadJoinType(IReadOnlyDictionary<string, object?> data)
    {
        var type = (JoinType)Number(data, joinTypeKey);
        return Enum.IsDefined(type) ? type : JoinType.CODE;
    }

    // The details may come from another player's client, so the numbers are checked.
    static byte Number(IReadOnlyDictionary<string, object?> data, string key) => data.GetValueOrDefault(key) switch
    {
        long number and >= 0 and <= byte.MaxValue => (byte)number,
        int number and >= 0 and <= byte.MaxValue => (byte)number,
        _ => 0,
    };
}
