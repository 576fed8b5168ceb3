using Api;
using Client;

namespace VelMora.Core;

/// <summary>Fetches a player's messages from the server, marks them as read and deletes them.</summary>
public interface IInboxService
{
    Task<VLAPIResponse<IEnumerable<PlayerMessage>>> FetchMessages(string gameId, string playerId);
    Task<VLAPIResponse<bool>> PerformMessageAction(string gameId, string playerId, string messageId, string action);
}
