namespace Server;

/// <summary>A match that begins in a room.</summary>
/// <param name="RoomMatchId">The id that the room tells its players.</param>
/// <param name="Mode">Number of the game mode, as in the event tables.</param>
/// <param name="EventId">Empty when the match belongs to no event.</param>
/// <param name="PlayerIds">The people in it, bots left out.</param>
public sealed record MatchStart(string RoomMatchId, int Mode, int Map, string EventId, IReadOnlyList<string> PlayerIds)
{
    /// <summary>Those of the game's people who play with them.</summary>
    public IReadOnlyList<string> Company { get; init; } = [];
}
