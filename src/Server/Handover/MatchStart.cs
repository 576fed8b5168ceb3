namespace Server;

/// <summary>A match that begins in a room.</summary>
/// <param name="RoomMatchId">Id of the match that the room gives to its players.</param>
/// <param name="Mode">Number of the game mode, as in the event tables.</param>
/// <param name="EventId">Empty when the match belongs to no event.</param>
/// <param name="PlayerIds">
/// Players for whom the match begins now, without bots. Players who are disconnected at the start are reported in a record of their own when they rejoin.
/// </param>
public sealed record MatchStart(string RoomMatchId, int Mode, int Map, string EventId, IReadOnlyList<string> PlayerIds)
{
    /// <summary>Ids of the bots in the match.</summary>
    public IReadOnlyList<string> BotIds { get; init; } = [];
}
