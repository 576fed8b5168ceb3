using Api;
using Client;

namespace VelMora.Core.Services;

/// <summary>Fetches pages of leaderboards. Only <see cref="FetchLeaderboard"/> caches the rows.</summary>
public sealed class VLLeaderboardManager(IVLTournamentClientService client)
{
    readonly IVLTournamentClientService TournamentClientService = client;
    readonly VLLeaderboardEntryComparer _comparer = new();
    readonly Dictionary<(string Game, string Tournament), List<VLLeaderboardEntry>> Leaderboards = [];
    readonly Dictionary<(string Game, string Tournament), Task<VLAPIResponse<List<VLLeaderboardEntry>>>> fetchLeaderboardDict = [];

    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId) =>
        TournamentClientService.GetPendingRewards(gameId, playerId);

    public Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId) =>
        TournamentClientService.ClaimReward(gameId, playerId, tournamentId);

    /// <summary>
    /// Fetches a page. If a page of the same leaderboard is already being fetched, returns all cached rows instead or, if there are none, waits for that
    /// page and returns it.
    /// </summary>
    /// <param name="delay">Milliseconds to wait before the page is fetched.</param>
    public async Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(
        string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay)
    {
        if (IsFetchingLeaderboard(gameId, tournamentId))
        {
            if (GetCachedLeaderboardForTournament(gameId, tournamentId) is { } cached) return new(ErrorCode.Success, message: "", cached);
            return await fetchLeaderboardDict[(gameId, tournamentId)];
        }
        var fetch = Fetch(gameId, playerId, tournamentId, pageNum, numRecords, delay);
        fetchLeaderboardDict[(gameId, tournamentId)] = fetch;
        try
        {
            return await fetch;
        }
        finally
        {
            fetchLeaderboardDict.Remove((gameId, tournamentId));
        }
    }

    public Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords) =>
        TournamentClientService.GetLeaderboard(gameId, playerId, tournamentId, pageNum, numRecords);

    /// <summary>Fetches the player's row and its neighbours.</summary>
    public async Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchStanding(
        string gameId, string tournamentId, string playerId, int entryBefore, int entryAfter) =>
        RowsOf(await TournamentClientService.GetStanding(gameId, playerId, tournamentId, entryBefore, entryAfter));

    public bool IsFetchingLeaderboard(string gameId, string tournamentId) => fetchLeaderboardDict.ContainsKey((gameId, tournamentId));

    public List<VLLeaderboardEntry>? GetCachedLeaderboardForTournament(string gameId, string tournamentId) =>
        Leaderboards.GetValueOrDefault((gameId, tournamentId));

    /// <summary>Puts new rows in front of the cached ones, replacing those of the same players.</summary>
    public void UpdateCachedLeaderboards(string gameId, string tournId, IEnumerable<VLLeaderboardEntry> entries) =>
        Leaderboards[(gameId, tournId)] = [.. entries.Concat(GetCachedLeaderboardForTournament(gameId, tournId) ?? []).Distinct(_comparer)];

    async Task<VLAPIResponse<List<VLLeaderboardEntry>>> Fetch(string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay)
    {
        if (delay > 0) await Clock.Delay(delay / 1000f);
        var page = await TournamentClientService.GetLeaderboard(gameId, playerId, tournamentId, pageNum, numRecords);
        if (page.Response is { } reply) UpdateCachedLeaderboards(gameId, tournamentId, reply.Standings);
        return RowsOf(page);
    }

    static VLAPIResponse<List<VLLeaderboardEntry>> RowsOf(VLAPIResponse<VLLeaderboardReply> page) => new(page.ResponseStatus, page.Response?.Standings);
}
