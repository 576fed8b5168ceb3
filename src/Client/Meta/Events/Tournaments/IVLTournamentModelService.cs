using Client;

namespace VelMora.Core;

/// <summary>Knows the tournaments that were fetched, and lets the player into them.</summary>
public interface IVLTournamentModelService
{
    Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId);

    /// <param name="isForceRefresh">Asks the server even for a known one.</param>
    Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId, bool isForceRefresh);
    Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId);

    /// <param name="callDelay">Milliseconds before the player is let in.</param>
    /// <param name="shouldRetry">Fetches an unknown one first, and tries again a while later.</param>
    Task<VLAPIResponse<VLTournamentEntry>> FetchAndJoinTournament(string gameId, string playerId, string tournamentId, int callDelay, bool shouldRetry);
    VLTournamentEntry? GetCachedTournament(string gameId, string tournId);
    Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId);
}
