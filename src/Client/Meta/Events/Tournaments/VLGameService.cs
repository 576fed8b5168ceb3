using Grpc.Core;

namespace Client;

/// <summary>The way to tournaments and their rankings.</summary>
public sealed class VLGameService(ChannelBase channel)
{
    public VLTournamentClient TournamentClient { get; } = new(channel);

    /// <param name="delay">Milliseconds that the server gets to count a match that has just ended.</param>
    public async Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay)
    {
        if (delay > 0) await Clock.Delay(delay / 1000f);
        var page = await TournamentClient.GetLeaderboard(gameId, playerId, tournamentId, pageNum, numRecords);
        return new VLAPIResponse<List<VLLeaderboardEntry>>(page.Status, page.StatusMessage, page.Response?.Standings);
    }

    public Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords) =>
        TournamentClient.GetLeaderboard(gameId, playerId, tournamentId, pageNum, numRecords);
}
