using Client;

namespace VelMora.Core;

/// <summary>Caches the fetched tournaments, and lets the player join and leave them.</summary>
public interface IVLTournamentModelService
{
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId);

    /// <param name="isForceRefresh">If true, the server is asked even if the tournament is cached.</param>
    Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId, bool isForceRefresh);
    Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId);

    /// <param name="callDelay">Milliseconds to wait before joining a tournament that is cached.</param>
    /// <param name="shouldRetry">If true, a tournament that isn't cached is fetched, and joined a minute later.</param>
    Task<VLAPIResponse<VLTournamentEntry>> FetchAndJoinTournament(string gameId, string playerId, string tournamentId, int callDelay, bool shouldRetry);
    VLTournamentEntry? GetCachedTournament(string gameId, string tournId);
    Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId);
}
