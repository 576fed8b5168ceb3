using Api;

namespace Client;

/// <summary>Client of the backend's tournament service.</summary>
public interface IVLTournamentClientService
{
    /// <param name="tournamentTypes">Types to fetch; without any, all types are fetched.</param>
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId, params TournamentType[] tournamentTypes);
    Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId);
    Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId);
    Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId);

    /// <summary>Fetches the tournaments with unclaimed rewards. Our server returns none, since it pays these rewards through its escrow service.</summary>
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId);
    Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId);

    /// <param name="pageNum">Number of the page, starting at 1.</param>
    Task<VLAPIResponse<VLLeaderboardReply>> GetLeaderboard(string gameId, string playerId, string tournamentId, int pageNum, int numRecordsPerPage);
    Task<VLAPIResponse<VLLeaderboardReply>> GetStanding(string gameId, string playerId, string tournamentId, int numRecordsBefore, int numRecordsAfter);
    Task<VLAPIResponse<TournamentConfig>> FetchTournamentConfig(string tournamentId, string configId);
}
