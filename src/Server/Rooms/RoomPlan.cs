using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>What a room plays: an event, or a mode on a map.</summary>
/// <param name="EventId">Empty for a mode that belongs to no event.</param>
/// <param name="Rules">Name of the table in `rules`, such as "rumble"; a variant names its own entry there.</param>
public sealed record RoomPlan(string EventId, GameMode Mode, GameMap Map, string Rules, bool IsSolo)
{
    /// <summary>Under which name `rules/lobby` tells how many a room takes; a royale without partners has a size of its own.</summary>
    public string SizedAs => IsSolo ? "solo" : Rules;
    public bool IsClassic => GameModes.All[Mode].IsClassic;
}
