using Client;

namespace VelMora.Core;

/// <summary>Fetches tournaments and lets the player into them, each once however often it is asked.</summary>
public sealed class VLTournamentManager
{
    readonly VLTournamentClient TournamentClientService;
    readonly Dictionary<(string Game, string Tournament), Task<VLAPIResponse<VLTournamentEntry>>> joinInProgressDict = [];

    public VLTournamentManager(VLTournamentClient client)
    {
        TournamentClientService = client;
        Instance = this;
    }

    public static VLTournamentManager? Instance { get; private set; }

    public VLTournamentClient GetTournamentClientService() => TournamentClientService;

    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId) =>
        TournamentClientService.GetAvailableTournaments(gameId, playerId);

    public Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId) =>
        TournamentClientService.FetchTournament(gameId, playerId, tournamentId);

    public Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId) =>
        TournamentClientService.JoinTournament(gameId, playerId, tournamentId);

    public Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId) =>
        TournamentClientService.LeaveTournament(gameId, playerId, tournamentId);

    /// <summary>Who asks while a join is under way hears how that one ends.</summary>
    /// <param name="callDelay">Milliseconds before the player is let in.</param>
    public async Task<VLAPIResponse<VLTournamentEntry>> FetchAndJoinTournament(string gameId, string playerId, string tournamentId, int callDelay)
    {
        var key = (gameId, tournamentId);
        if (joinInProgressDict.TryGetValue(key, out var running)) return await running;
        var join = FetchAndJoin(gameId, playerId, tournamentId, callDelay);
        joinInProgressDict[key] = join;
        try
        {
            return await join;
        }
        finally
        {
            joinInProgressDict.Remove(key);
        }
    }

    async Task<VLAPIResponse<VLTournamentEntry>> FetchAndJoin(string gameId, string playerId, string tournamentId, int callDelay)
    {
        var found = await FetchTournament(gameId, playerId, tournamentId);
        if (found.Response is null or { isJoined: true }) return found;
        if (callDelay > 0) await Clock.Delay(callDelay / 1000f);
        var joined = await JoinTournament(gameId, playerId, tournamentId);
        return joined.IsSuccess ? await FetchTournament(gameId, playerId, tournamentId) : new(joined.Status, joined.StatusMessage);
    }
}
