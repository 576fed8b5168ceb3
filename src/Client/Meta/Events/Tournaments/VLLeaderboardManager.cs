using Client;

namespace VelMora.Core.Services;

/// <summary>Fetches the pages of boards; who asks for a page that is under way gets that one.</summary>
public sealed class VLLeaderboardManager(VLTournamentClient client)
{
    readonly Dictionary<(string Game, string Tournament, int Page, int Records), Task<VLAPIResponse<List<VLLeaderboardEntry>>>> fetchLeaderboardDict = [];

    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId) => client.GetPendingRewards(gameId, playerId);

    public Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId) => client.ClaimReward(gameId, playerId, tournamentId);

    /// <param name="delay">Milliseconds that the server gets to count a match that has just ended.</param>
    public async Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(
        string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay)
    {
        var key = (gameId, tournamentId, pageNum, numRecords);
        if (fetchLeaderboardDict.TryGetValue(key, out var running)) return await running;
        var fetch = Fetch(gameId, playerId, tournamentId, pageNum, numRecords, delay);
        fetchLeaderboardDict[key] = fetch;
        try
        {
            return await fetch;
        }
        finally
        {
            fetchLeaderboardDict.Remove(key);
        }
    }

    public Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords) =>
        client.GetLeaderboard(gameId, playerId, tournamentId, pageNum, numRecords);

    /// <summary>The player's neighbours on a board.</summary>
    public Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchStanding(string gameId, string tournamentId, string playerId, int entryBefore, int entryAfter) =>
        client.GetStanding(gameId, playerId, tournamentId, entryBefore, entryAfter);

    async Task<VLAPIResponse<List<VLLeaderboardEntry>>> Fetch(string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay)
    {
        if (delay > 0) await Clock.Delay(delay / 1000f);
        var page = await client.GetLeaderboard(gameId, playerId, tournamentId, pageNum, numRecords);
        return new(page.Status, page.StatusMessage, page.Response?.Standings);
    }
}
