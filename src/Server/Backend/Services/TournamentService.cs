/*
 * Answers calls about tournaments and their leaderboards, and keeps no state of its own. Methods
 * that need the player's game or a board run inside calls.InGame, the others inside
 * calls.OfPlayer. Tournaments supplies the entries and configs, Boards the rankings, both for the
 * time in call.Now. The calls for joining, leaving and rewards have fixed answers that read and
 * change nothing.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>
/// Provides the season pass, the trophy road and the leaderboards. All players take part without joining, and they claim their rewards through the
/// <see cref="EscrowService"/>.
/// </summary>
public sealed class TournamentService(Calls calls, Tournaments tournaments, Boards boards) : Tournament.TournamentBase
{
    public override Task<FetchReply> Fetch(FetchRequest request, ServerCallContext context) =>
        calls.InGame<FetchReply>(context, request.PlayerId, (call, game) =>
        {
            // An empty list of types stands for all of them.
            var entry = tournaments.Open(game, types: [], call.Now).FirstOrDefault(entry => entry.Id == request.TournamentId);
            // The search covers only what Open returns for this game now, so a tournament missing
            // there gets the same error as an unknown id.
            if (entry is null)
                return Calls.ReplyWith<FetchReply>(ErrorCode.TournamentFetchInvalidTournament);
            return new() { Tournament = entry };
        });

    /// <summary>
    /// The requested types go to Open unchanged, so a request without types gets the tournaments of
    /// all types.
    /// </summary>
    public override Task<FetchAvailableReply> FetchAvailable(FetchAvailableRequest request, ServerCallContext context) =>
        calls.InGame<FetchAvailableReply>(context, request.PlayerId,
            (call, game) => new() { Tournaments = { tournaments.Open(game, request.TournamentTypes, call.Now) } });

    public override Task<FetchTournamentConfigReply> FetchTournamentConfig(FetchTournamentConfigRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call =>
        {
            // Both ids and the time go into the lookup, and a null result becomes an error reply.
            // The player's game isn't needed.
            if (tournaments.ConfigOf(request.TournamentId, request.ConfigId, call.Now) is not { } config)
                return Calls.ReplyWith<FetchTournamentConfigReply>(ErrorCode.TournamentFetchInvalidTournament);
            return new FetchTournamentConfigReply { Config = config };
        });

    public override Task<LeaderboardReply> Leaderboard(LeaderboardRequest request, ServerCallContext context) =>
        calls.InGame<LeaderboardReply>(context, request.PlayerId, (call, _) =>
        {
            // The board is found by the tournament's id and the time alone, so the game is
            // ignored.
            if (boards.Find(request.TournamentId, call.Now) is not { } board)
                return Calls.ReplyWith<LeaderboardReply>(ErrorCode.TournamentFetchInvalidTournament);
            return boards.Page(call, board, request.PageNumber, request.RecordsPerPage);
        });

    public override Task<StandingReply> Standing(StandingRequest request, ServerCallContext context) =>
        calls.InGame<StandingReply>(context, request.PlayerId, (call, _) =>
        {
            if (boards.Find(request.TournamentId, call.Now) is not { } board)
                return Calls.ReplyWith<StandingReply>(ErrorCode.TournamentFetchInvalidTournament);
            // Unlike Leaderboard, this takes no page number: the request only says how many
            // records to show before and after.
            return boards.Around(call, board, request.RecordsBefore, request.RecordsAfter);
        });

    /// <summary>
    /// Succeeds for any tournament id, since there is no membership to store.
    /// </summary>
    public override Task<JoinReply> Join(JoinRequest request, ServerCallContext context) => calls.OfPlayer(context, request.PlayerId, _ => new JoinReply());

    public override Task<LeaveReply> Leave(LeaveRequest request, ServerCallContext context) => calls.OfPlayer(context, request.PlayerId, _ => new LeaveReply());

    /// <summary>
    /// The reply is empty whatever the player has earned, which agrees with ClaimReward refusing
    /// each claim.
    /// </summary>
    public override Task<PendingRewardsReply> PendingRewards(PendingRewardsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new PendingRewardsReply());

    /// <summary>
    /// Fails for each claim without looking at the request, so no reward is given out here.
    /// </summary>
    public override Task<ClaimRewardReply> ClaimReward(ClaimRewardRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => Calls.ReplyWith<ClaimRewardReply>(ErrorCode.PlayerClaimNoRewardsAvailable));
}
