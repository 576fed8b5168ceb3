/*
 * Turns each tournament operation into one gRPC call. Every method builds a request and hands it
 * to Send, together with the stub method to call and a function that converts the reply. Depending
 * on the operation, that function wraps messages in the VLProto models, reduces a status to a
 * bool, or passes a message on. Nothing is cached here; VLTournamentManager does that for
 * tournaments.
 */
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Client of the backend's tournament service, which covers the season pass, the trophy league and the leaderboards.</summary>
public sealed class VLTournamentClient(ChannelBase channel) : GRPCClientBase, IVLTournamentClientService
{
    readonly Tournament.TournamentClient Client = new(channel);

    /// <summary>
    /// Without tournamentTypes, as VLTournamentManager calls it, the request carries an empty list
    /// of types.
    /// </summary>
    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetAvailableTournaments(string gameId, string playerId, params TournamentType[] tournamentTypes) =>
        Send(Client.FetchAvailableAsync, new FetchAvailableRequest { GameId = gameId, PlayerId = playerId, TournamentTypes = { tournamentTypes } },
            reply => Read(reply.Tournaments));

    /// <summary>
    /// A reply without a tournament gives a null result, so callers have to check Response as well
    /// as IsSuccess before they use the entry.
    /// </summary>
    public Task<VLAPIResponse<VLTournamentEntry>> FetchTournament(string gameId, string playerId, string tournamentId) =>
        Send(Client.FetchAsync, new FetchRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId },
            VLTournamentEntry? (reply) => reply.Tournament is { } entry ? new VLProtoTournamentEntry(entry) : null);

    /// <summary>
    /// The bool comes from the status inside the reply. No tournament is returned, so a cached
    /// entry has to be updated by the caller, as VLTournamentManager.JoinTournament does.
    /// </summary>
    public Task<VLAPIResponse<bool>> JoinTournament(string gameId, string playerId, string tournamentId) =>
        Send(Client.JoinAsync, new Api.JoinRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<bool>> LeaveTournament(string gameId, string playerId, string tournamentId) =>
        Send(Client.LeaveAsync, new LeaveRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<List<VLTournamentEntry>>> GetPendingRewards(string gameId, string playerId) =>
        Send(Client.PendingRewardsAsync, new PendingRewardsRequest { GameId = gameId, PlayerId = playerId },
            reply => Read(reply.Tournaments));

    public Task<VLAPIResponse<bool>> ClaimReward(string gameId, string playerId, string tournamentId) =>
        Send(Client.ClaimRewardAsync, new ClaimRewardRequest { GameId = gameId, PlayerId = playerId, TournamentId = tournamentId },
            reply => IsDone(reply.Status));

    /// <summary>
    /// The page number is sent as given, with no shift between counting from 0 and from 1. A reply
    /// whose status isn't done becomes null, not an empty leaderboard.
    /// </summary>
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

    /// <summary>
    /// Selects records by how many come before and after, instead of by page, but converts the
    /// reply just as GetLeaderboard does.
    /// </summary>
    public Task<VLAPIResponse<VLLeaderboardReply>> GetStanding(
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
            reply => IsDone(reply.Status) ? new VLLeaderboardReply(reply) : null);

    public Task<VLAPIResponse<TournamentConfig>> FetchTournamentConfig(string tournamentId, string configId) =>
        Send(Client.FetchTournamentConfigAsync, new FetchTournamentConfigRequest { TournamentId = tournamentId, ConfigId = configId }, reply => reply.Config);

    /// <summary>
    /// Keeps the order of the reply, and gives an empty list for no tournaments. The messages are
    /// wrapped, not copied.
    /// </summary>
    static List<VLTournamentEntry> Read(IEnumerable<TournamentEntry> tournaments) => [.. tournaments.Select(entry => new VLProtoTournamentEntry(entry))];
}
