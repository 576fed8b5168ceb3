using Api;
using Grpc.Core;

namespace Client;

/// <summary>Asks the server for tournaments and their rankings.</summary>
public sealed class VLGameService(ChannelBase channel) : GRPCClientBase
{
    readonly Tournament.TournamentClient _client = new(channel);

    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId) =>
        Send(_client.FetchAvailableAsync, new FetchAvailableRequest { GameId = gameId, PlayerId = playerId },
            reply => reply.Tournaments.Select(entry => new VLTournamentEntry(entry)).ToList());

    public Task<VLAPIResponse<string>> FetchTournamentConfig(string gameId, string playerId, string tournamentId, string configId) =>
        Send(_client.FetchTournamentConfigAsync, new FetchTournamentConfigRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId, ConfigId = configId },
            reply => reply.Config?.Data);

    /// <param name="delay">Milliseconds that the server gets to count a match that has just ended.</param>
    public async Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay)
    {
        if (delay > 0) await Clock.Delay(delay / 1000f);
        var page = await FetchLatestLeaderboard(gameId, tournamentId, playerId, pageNum, numRecords);
        return new VLAPIResponse<List<VLLeaderboardEntry>>(page.Status, page.StatusMessage, page.Response?.Standings);
    }

    public Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords) =>
        Send(_client.LeaderboardAsync,
            new LeaderboardRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId, PageNumber = pageNum, RecordsPerPage = numRecords },
            reply => IsDone(reply.Status) ? new VLLeaderboardReply(reply) : null);
}
