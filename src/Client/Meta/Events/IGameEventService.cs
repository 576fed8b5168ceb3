/*
 * Lets callers list a game's events or fetch one by its id, with the result in a VLAPIResponse.
 */
using Client;

namespace VelMora.Core;

/// <summary>Fetches game events from the backend.</summary>
public interface IGameEventService
{
    Task<VLAPIResponse<List<GameEventEntryDetail>>> FetchAvailable(string gameId, string playerId);
    Task<VLAPIResponse<GameEventEntryDetail>> FetchEventDetails(string gameId, string playerId, string eventId);
}
