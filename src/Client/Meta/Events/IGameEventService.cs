using Client;

namespace VelMora.Core;

/// <summary>Asks the backend for game events.</summary>
public interface IGameEventService
{
    Task<VLAPIResponse<List<GameEventEntryDetail>>> FetchAvailable(string gameId, string playerId);
    Task<VLAPIResponse<GameEventEntryDetail>> FetchEventDetails(string gameId, string playerId, string eventId);
}
