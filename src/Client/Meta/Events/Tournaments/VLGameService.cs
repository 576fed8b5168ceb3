using Grpc.Core;
using VelMora.Core.Services;

namespace Client;

/// <summary>The way to tournaments and their rankings.</summary>
public sealed class VLGameService
{
    readonly VLLeaderboardManager mLeaderboards;

    public VLGameService(ChannelBase channel)
    {
        TournamentClient = new(channel);
        Tournaments = new(TournamentClient);
        mLeaderboards = new(TournamentClient);
    }

    public VLTournamentClient TournamentClient { get; }
    public VLTournamentManager Tournaments { get; }

    /// <param name="delay">Milliseconds that the server gets to count a match that has just ended.</param>
    public Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(
        string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay) =>
        mLeaderboards.FetchLeaderboard(gameId, playerId, tournamentId, pageNum, numRecords, delay);

    public Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords) =>
        mLeaderboards.FetchLatestLeaderboard(gameId, tournamentId, playerId, pageNum, numRecords);
}
