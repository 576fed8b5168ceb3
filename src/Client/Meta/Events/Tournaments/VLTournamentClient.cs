using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the server's tournaments: the season pass, the trophy league and the boards of the events.</summary>
public sealed class VLTournamentClient(ChannelBase channel) : GRPCClientBase
{
    readonly Tournament.TournamentClient Client = new(channel);

    /// <param name="tournamentTypes">Without any, all of them.</param>
    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId, params TournamentType[] tournamentTypes) =>
        Send(Client.FetchAvailableAsync, new FetchAvailableRequest { GameId = gameId, PlayerId = playerId, TournamentTypes = { tournamentTypes } },
            reply => reply.Tournaments.Select(entry => new VLTournamentEntry(entry)).ToList());

    public Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId) =>
        Send(Client.FetchAsync, new FetchRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId },
            reply => reply.Tournament is { } entry ? new VLTournamentEntry(entry) : null);

    public Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId) =>
        Send(Client.JoinAsync, new Api.JoinRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId) =>
        Send(Client.LeaveAsync, new LeaveRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId }, reply => IsDone(reply.Status));

    /// <summary>Those of all tournaments.</summary>
    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId) =>
        Send(Client.PendingRewardsAsync, new PendingRewardsRequest { GameId = gameId, PlayerId = playerId },
            reply => reply.Tournaments.Select(entry => new VLTournamentEntry(entry)).ToList());

    public Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId) =>
        Send(Client.ClaimRewardAsync, new ClaimRewardRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId },
            reply => IsDone(reply.Status));

    /// <param name="pageNum">From 1.</param>
    public Task<VLAPIResponse<VLLeaderboardReply>> GetLeaderboard(string gameId, string playerId, string tournamentId, int pageNum, int numRecordsPerPage) =>
        Send(Client.LeaderboardAsync,
            new LeaderboardRequest
            {
                GameId = gameId,
                PlayerId = playerId,
                TournamentId = tournamentId,
                PageNumber = pageNum,
                RecordsPerPage = numRecordsPerPage
            },
            reply => IsDone(reply.Status) ? new VLLeaderboardReply(reply) : null);

    public Task<VLAPIResponse<List<VLLeaderboardEntry>>> GetStanding(
        string gameId, string playerId, string tournamentId, int numRecordsBefore, int numRecordsAfter) =>
        Send(Client.StandingAsync,
            new StandingRequest
            {
                GameId = gameId,
                PlayerId = playerId,
                TournamentId = tournamentId,
                RecordsBefore = numRecordsBefore,
                RecordsAfter = numRecordsAfter,
            },
            reply => reply.Standings.Select(row => new VLLeaderboardEntry(row)).ToList());

    public Task<VLAPIResponse<TournamentConfig>> FetchTournamentConfig(string tournamentId, string configId) =>
        Send(Client.FetchTournamentConfigAsync, new FetchTournamentConfigRequest { TournamentId = tournamentId, ConfigId = configId }, reply => reply.Config);
}
