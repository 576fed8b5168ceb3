/*
 * Combines the tournament calls inherited from IVLTournamentModelService with calls for rewards
 * and leaderboard rows, and exposes the gRPC channel.
 */
using Client;
using Grpc.Core;

namespace VelMora.Core.Services;

/// <summary>Gives access to tournaments and their leaderboards.</summary>
public interface IVLGameService : IVLTournamentModelService
{
    ChannelBase GetChannel();
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId);
    Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId);

    /// <param name="delay">Milliseconds to wait before the page is fetched.</param>
    Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(
        string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay);
    /// <summary>
    /// Returns the whole reply, not just its rows. Here tournamentId comes before playerId, the
    /// reverse of FetchLeaderboard; both are strings, so the compiler accepts swapped arguments.
    /// </summary>
    Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords);
    Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchStanding(string gameId, string tournamentId, string playerId, int entryBefore, int entryAfter);
}
