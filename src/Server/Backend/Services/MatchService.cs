using Api;
using Grpc.Core;

namespace Server;

/// <summary>Tells players what their matches have paid. What clients report about a match has no influence on the pay.</summary>
public sealed class MatchService(Calls calls) : Match.MatchBase
{
    const int kMaxIdLength = 40;
    static readonly TimeSpan kMaxWait = TimeSpan.FromSeconds(3);
    static readonly TimeSpan kRetryInterval = TimeSpan.FromMilliseconds(50);

    public override Task<StartMatchReply> StartMatch(StartMatchRequest request, ServerCallContext context) =>
        calls.InGame<StartMatchReply>(context, request.PlayerId, (call, game) =>
        {
            // If the client doesn't name the room's match, the player's last match without a result is meant.
            var roomMatch = request.Context.TryGetValue(Matches.kRoomMatch, out var named)
                ? named.StringValue
                : game.Matches.FindLast(match => match.Answer is null)?.RoomMatchId;
            if (string.IsNullOrEmpty(roomMatch) || roomMatch.Length > kMaxIdLength || request.EventId.Length > kMaxIdLength)
                return Calls.ReplyWith<StartMatchReply>(ErrorCode.MissingData);
            var match = Matches.FindOrBegin(game, roomMatch, request.EventId, call.Now);
            return new() { MatchId = match.Id, BetToken = match.Token };
        });

    /// <summary>
    /// Returns what a match has paid. Waits for a few seconds if necessary, since the client may ask before the room's report is saved.
    /// </summary>
    public override async Task<EndMatchReply> EndMatch(EndMatchRequest request, ServerCallContext context)
    {
        for (var waited = TimeSpan.Zero; ; waited += kRetryInterval)
        {
            var reply = await calls.InGame<EndMatchReply>(context, request.PlayerId, (_, game) => Answer(game));
            if (reply.Status.Code == ErrorCode.Success || waited >= kMaxWait)
                return reply;
            await Task.Delay(kRetryInterval, context.CancellationToken);
        }

        EndMatchReply Answer(GameRecord game)
        {
            if (game.Matches.Find(match => match.Id == request.MatchId)?.Answer is not { } answer)
                return Calls.ReplyWith<EndMatchReply>(ErrorCode.UnknownError);
            return EndMatchReply.Parser.ParseFrom(answer);
        }
    }

    /// <summary>Accepts all statistics, since they don't influence the pay.</summary>
    public override Task<ValidateMatchReply> ValidateMatch(ValidateMatchRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new ValidateMatchReply());
}
