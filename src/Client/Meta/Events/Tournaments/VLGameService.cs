/*
 * Puts one object in front of two managers that share a client built on the given gRPC channel.
 * Calls that find, join or leave tournaments go to the tournament manager, while those for rewards
 * and leaderboard rows go to the leaderboard manager. The methods here add no logic of their own,
 * so caching, delays and retries are decided further down.
 */
using Client;
using Grpc.Core;

namespace VelMora.Core.Services;

/// <summary>Passes calls on to the services for tournaments and for leaderboards.</summary>
public sealed class VLGameService : IVLGameService
{
    readonly ChannelBase _channel;
    readonly IVLTournamentModelService _tournamentModelService;
    readonly VLLeaderboardManager _leaderboardService;

    public VLGameService(ChannelBase channel)
    {
        _channel = channel;
        var client = new VLTournamentClient(channel);
        _tournamentModelService = new VLTournamentManager(client);
        // The manager keeps its cached rows in instance fields, so a second VLGameService on the
        // same channel starts with an empty leaderboard cache.
        _leaderboardService = new VLLeaderboardManager(client);
    }

    public ChannelBase GetChannel() => _channel;

    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId) =>
        _tournamentModelService.GetAvailableTournaments(gameId, playerId);

    public Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId, bool isForceRefresh) =>
        _tournamentModelService.FetchTournament(gameId, playerId, tournamentId, isForceRefresh);

    public Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId) =>
        _tournamentModelService.JoinTournament(gameId, playerId, tournamentId);

    public Task<VLAPIResponse<VLTournamentEntry>> FetchAndJoinTournament(
        string gameId, string playerId, string tournamentId, int callDelay, bool shouldRetry) =>
        _tournamentModelService.FetchAndJoinTournament(gameId, playerId, tournamentId, callDelay, shouldRetry);

    /// <summary>
    /// Returns directly instead of through a Task, unlike the fetching calls.
    /// </summary>
    public VLTournamentEntry? GetCachedTournament(string gameId, string tournId) => _tournamentModelService.GetCachedTournament(gameId, tournId);

    public Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId) =>
        _tournamentModelService.LeaveTournament(gameId, playerId, tournamentId);

    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId) =>
        _leaderboardService.GetPendingRewards(gameId, playerId);

    public Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId) =>
        _leaderboardService.ClaimReward(gameId, playerId, tournamentId);

    /// <summary>
    /// The rows may belong to another page than pageNum. If page 2 is requested while page 1 is
    /// still loading and nothing is cached, the caller gets the rows of page 1.
    /// </summary>
    public Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchLeaderboard(
        string gameId, string playerId, string tournamentId, int pageNum, int numRecords, int delay) =>
        _leaderboardService.FetchLeaderboard(gameId, playerId, tournamentId, pageNum, numRecords, delay);

    /// <summary>
    /// Goes to the server on each call, neither reading nor filling the row cache, even while
    /// FetchLeaderboard is running.
    /// </summary>
    public Task<VLAPIResponse<VLLeaderboardReply>> FetchLatestLeaderboard(string gameId, string tournamentId, string playerId, int pageNum, int numRecords) =>
        _leaderboardService.FetchLatestLeaderboard(gameId, tournamentId, playerId, pageNum, numRecords);

    /// <summary>
    /// The manager takes tournamentId before playerId too, and swaps them when it calls the client.
    /// </summary>
    public Task<VLAPIResponse<List<VLLeaderboardEntry>>> FetchStanding(
        string gameId, string tournamentId, string playerId, int entryBefore, int entryAfter) =>
        _leaderboardService.FetchStanding(gameId, tournamentId, playerId, entryBefore, entryAfter);
}
