using Client;
using Grpc.Core;

namespace VelMora.Core.Services;

/// <summary>Gives access to tournaments and their leaderboards.</summary>
public interface IVLGameService : IVLTournamentModelService
{
    ChannelBase GetChannel();
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId);
    Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId);

    /// <param name="delay">Milliseconds to wait first, so that the server can count a match that has just ended.</param>
    Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(
        string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay);
    Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords);
    Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchStanding(string gameId, string tournamentId, string playerId, int entryBefore, int entryAfter);
}
