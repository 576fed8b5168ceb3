using Client;
using Grpc.Core;

namespace VelMora.Core.Services;

/// <summary>The way to tournaments and their rankings.</summary>
public interface IVLGameService : IVLTournamentModelService
{
    ChannelBase GetChannel();
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId);
    Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId);

    /// <param name="delay">Milliseconds that the server gets to count a match that has just ended.</param>
    Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(
        string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay);
    Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords);
    Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchStanding(string gameId, string tournamentId, string playerId, int entryBefore, int entryAfter);
}
