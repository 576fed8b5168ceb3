using Api;

namespace Client;

/// <summary>Asks the server for tournaments and their boards.</summary>
public interface IVLTournamentClientService
{
    /// <param name="tournamentTypes">Without any, all of them.</param>
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId, params TournamentType[] tournamentTypes);
    Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId);
    Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId);
    Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId);

    /// <summary>Those of all tournaments.</summary>
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId);
    Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId);

    /// <param name="pageNum">From 1.</param>
    Task<VLAPIResponse<VLLeaderboardReply>> GetLeaderboard(string gameId, string playerId, string tournamentId, int pageNum, int numRecordsPerPage);
    Task<VLAPIResponse<VLLeaderboardReply>> GetStanding(string gameId, string playerId, string tournamentId, int numRecordsBefore, int numRecordsAfter);
    Task<VLAPIResponse<TournamentConfig>> FetchTournamentConfig(string tournamentId, string configId);
}
