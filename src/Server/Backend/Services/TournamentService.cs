using Api;
using Grpc.Core;

namespace Server;

/// <summary>
/// Provides the season pass, the trophy road and the leaderboards. Their rewards are held for players elsewhere, so nothing has to be joined or claimed here.
/// </summary>
public sealed class TournamentService(Calls calls, Tournaments tournaments, Boards boards, ServerClock clock) : Tournament.TournamentBase
{
    public override Task<FetchReply> Fetch(FetchRequest request, ServerCallContext context) =>
        calls.InGame<FetchReply>(context, request.PlayerId,
            (call, game) => tournaments.Open(game, [], call.Now).FirstOrDefault(entry => entry.Id == request.TournamentId) is { } entry
            ? new() { Tournament = entry }
            : Calls.Refuse<FetchReply>(ErrorCode.TournamentFetchInvalidTournament));

    public override Task<FetchAvailableReply> FetchAvailable(FetchAvailableRequest request, ServerCallContext context) =>
        calls.InGame<FetchAvailableReply>(context, request.PlayerId,
            (call, game) => new() { Tournaments = { tournaments.Open(game, request.TournamentTypes, call.Now) } });

    public override Task<FetchTournamentConfigReply> FetchTournamentConfig(FetchTournamentConfigRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => tournaments.ConfigOf(request.TournamentId, request.ConfigId, clock.UtcSeconds) is { } config
            ? new FetchTournamentConfigReply { Config = config }
            : Calls.Refuse<FetchTournamentConfigReply>(ErrorCode.TournamentFetchInvalidTournament));

    public override Task<LeaderboardReply> Leaderboard(LeaderboardRequest request, ServerCallContext context) =>
        calls.InGame<LeaderboardReply>(context, request.PlayerId, (call, _) => boards.Find(request.TournamentId, call.Now) is { } board
            ? boards.Page(call, board, request.PageNumber, request.RecordsPerPage)
            : Calls.Refuse<LeaderboardReply>(ErrorCode.TournamentFetchInvalidTournament));

    public override Task<StandingReply> Standing(StandingRequest request, ServerCallContext context) =>
        calls.InGame<StandingReply>(context, request.PlayerId, (call, _) => boards.Find(request.TournamentId, call.Now) is { } board
            ? boards.Around(call, board, request.RecordsBefore, request.RecordsAfter)
            : Calls.Refuse<StandingReply>(ErrorCode.TournamentFetchInvalidTournament));

    public override Task<JoinReply> Join(JoinRequest request, ServerCallContext context) => calls.OfPlayer(context, request.PlayerId, _ => new JoinReply());

    public override Task<LeaveReply> Leave(LeaveRequest request, ServerCallContext context) => calls.OfPlayer(context, request.PlayerId, _ => new LeaveReply());

    public override Task<PendingRewardsReply> PendingRewards(PendingRewardsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new PendingRewardsReply());

    public override Task<ClaimRewardReply> ClaimReward(ClaimRewardRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => Calls.Refuse<ClaimRewardReply>(ErrorCode.PlayerClaimNoRewardsAvailable));
}
