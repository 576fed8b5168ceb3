using Api;
using Client;

namespace VelMora.Core;

/// <summary>Caches the fetched tournaments, and lets the player join and leave them.</summary>
public sealed class VLTournamentManager : IVLTournamentModelService
{
    /// <summary>Milliseconds before the player joins a tournament that had to be fetched first.</summary>
    const int TOURN_REFRESH_DELAY = 60000;

    readonly IVLTournamentClientService TournamentClientService;
    readonly PlayerOwned<Dictionary<string, Dictionary<string, VLTournamentEntry>>> mCache = new(() => []);
    readonly PlayerOwned<Dictionary<(string Game, string Tournament), Task<VLAPIResponse<VLTournamentEntry>>>> mJoins = new(() => []);

    public VLTournamentManager(IVLTournamentClientService client)
    {
        TournamentClientService = client;
        Instance = this;
    }

    /// <summary>Set when the connection to the backend is created.</summary>
    public static VLTournamentManager Instance { get; private set; } = null!;

    Dictionary<string, Dictionary<string, VLTournamentEntry>> Tournaments => mCache.Value;
    Dictionary<(string Game, string Tournament), Task<VLAPIResponse<VLTournamentEntry>>> joinInProgressDict => mJoins.Value;

    public IVLTournamentClientService GetTournamentClientService() => TournamentClientService;

    public async Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId)
    {
        var response = await TournamentClientService.GetAvailableTournaments(gameId, playerId);
        if (response is { IsSuccess: true, Response: { } entries }) SetCachedTournaments(gameId, entries);
        return response;
    }

    public async Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId, bool isForceRefresh)
    {
        if (!isForceRefresh && GetCachedTournament(gameId, tournamentId) is { } cached) return new(ErrorCode.Success, message: "", cached);
        var response = await TournamentClientService.FetchTournament(gameId, playerId, tournamentId);
        if (response is { IsSuccess: true, Response: { } entry }) UpdateCachedTournament(gameId, entry);
        return response;
    }

    public async Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId)
    {
        var response = await TournamentClientService.JoinTournament(gameId, playerId, tournamentId);
        if (GetCachedTournament(gameId, tournamentId) is { } entry) entry.isJoined = response.IsSuccess;
        return response;
    }

    public Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId) =>
        TournamentClientService.LeaveTournament(gameId, playerId, tournamentId);

    /// <summary>Joins a tournament. If a request to join it is already in progress, waits for the response to that one.</summary>
    public async Task<VLAPIResponse<VLTournamentEntry>> FetchAndJoinTournament(
        string gameId, string playerId, string tournamentId, int callDelay, bool shouldRetry)
    {
        if (IsJoinInProgress(gameId, tournamentId)) return await joinInProgressDict[(gameId, tournamentId)];
        var join = Join(gameId, playerId, tournamentId, callDelay, shouldRetry);
        joinInProgressDict[(gameId, tournamentId)] = join;
        try
        {
            return await join;
        }
        finally
        {
            joinInProgressDict.Remove((gameId, tournamentId));
        }
    }

    public bool IsJoinInProgress(string gameId, string tournamentId) => joinInProgressDict.ContainsKey((gameId, tournamentId));

    public VLTournamentEntry? GetCachedTournament(string gameId, string tournId) => Tournaments.GetValueOrDefault(gameId)?.GetValueOrDefault(tournId);

    /// <summary>Adds tournaments to the cache, or updates them there. Removes none.</summary>
    public void SetCachedTournaments(string gameId, IEnumerable<VLTournamentEntry> entries)
    {
        foreach (var entry in entries) UpdateCachedTournament(gameId, entry);
    }

    public void UpdateCachedTournament(string gameId, VLTournamentEntry entry)
    {
        if (!Tournaments.TryGetValue(gameId, out var cached)) Tournaments[gameId] = cached = [];
        cached[entry.id] = entry;
    }

    public void RemoveCachedTournament(string gameId, string tournamentId) => Tournaments.GetValueOrDefault(gameId)?.Remove(tournamentId);

    public void ClearCachedTournamentsForGame(string gameId) => Tournaments.Remove(gameId);

    /// <summary>
    /// Joins a tournament. If it isn't cached, either fetches it and joins it a minute later, or fails, depending on <paramref name="shouldRetry"/>.
    /// </summary>
    /// <param name="callDelay">Milliseconds to wait before joining a tournament that is cached.</param>
    /// <param name="shouldRetry">Whether a tournament that isn't cached is fetched.</param>
    async Task<VLAPIResponse<VLTournamentEntry>> Join(string gameId, string playerId, string tournamentId, int callDelay, bool shouldRetry)
    {
        var entry = GetCachedTournament(gameId, tournamentId);
        if (entry == null && shouldRetry)
        {
            var found = await FetchTournament(gameId, playerId, tournamentId, isForceRefresh: true);
            if (found.Response == null) return found;
            entry = GetCachedTournament(gameId, tournamentId);
            callDelay = TOURN_REFRESH_DELAY;
        }
        if (entry == null) return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        if (entry.isJoined) return new(ErrorCode.Success, message: "", entry);
        if (callDelay > 0) await Clock.Delay(callDelay / 1000f);
        var joined = await JoinTournament(gameId, playerId, tournamentId);
        return new(joined.Status, joined.StatusMessage, entry);
    }
}
