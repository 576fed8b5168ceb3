using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>What a room plays: an event, or a mode on a map.</summary>
/// <param name="EventId">Empty if the mode is played without an event.</param>
/// <param name="Rules">
/// Name of the variant of the mode's rules that is played, such as "duo"; for the usual rules the name of the mode's table, such as "rumble".
/// </param>
public sealed record RoomPlan(string EventId, GameMode Mode, GameMap Map, string Rules, bool IsSolo)
{
    public bool IsClassic => GameModes.All[Mode].IsClassic;

    /// <summary>
    /// How many players a room takes. Solo battle royales and some variants of the rules have a size of their own. All other rooms have the size for their
    /// mode.
    /// </summary>
    public LobbyRules.SizeRules SizeIn(LobbyRules lobby) =>
        lobby.Rooms.GetValueOrDefault(IsSolo ? "solo" : Rules) ?? lobby.Rooms[GameModes.All[Mode].Numbers];
}
