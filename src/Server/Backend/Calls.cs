using Api;
using Google.Protobuf;
using Grpc.Core;
using Protocol;
using Status = Api.Status;

namespace Server;

/// <summary>
/// Answers the clients' calls to the backend. The work for a call runs in a transaction, which is saved only if the reply reports success. Every reply contains
/// the server's time.
/// </summary>
public sealed class Calls(AccountStore store, ServerClock clock, Upkeep upkeep, Bans bans, Bills bills)
{
    /// <summary>Answers a call that needs no session.</summary>
    public Task<T> OfAnyone<T>(ServerCallContext context, Func<StoreTransaction, T> work) where T : class, IMessage<T> =>
        InTurn(context, work);

    /// <summary>
    /// Answers a call of a signed-in player, whom the session identifies. If the request names a player in `playerId`, it must be the same one.
    /// </summary>
    public Task<T> OfPlayer<T>(ServerCallContext context, string playerId, Func<PlayerCall, T> work) where T : class, IMessage<T>
    {
        var token = TokenOf(context);
        return InTurn(context, transaction =>
        {
            var caller = bans.Admit(transaction, token);
            var isAnother = playerId != "" && playerId != caller;
            if (caller is null || isAnother || transaction.Find(caller) is not { } account)
                throw new RpcException(new Grpc.Core.Status(StatusCode.Unauthenticated, "no session of this player"));
            bills.NoteOwner(token, caller);
            upkeep.BringUpToDate(account, clock.UtcSeconds);
            transaction.NoteSizeBeforeCall(account);
            var reply = work(new PlayerCall(account, transaction, clock.UtcSeconds));
            // If the player has written too much, this deletes old chat messages.
            transaction.MakeRoomFor(account);
            if (transaction.HasTooLargeAccount || transaction.HasWrittenTooMuch(account))
                throw new RpcException(new Grpc.Core.Status(StatusCode.ResourceExhausted, "an account is full"));
            return reply;
        });
    }

    /// <summary>Answers a call that needs the player's game record. Without one, the call is refused.</summary>
    public Task<T> InGame<T>(ServerCallContext context, string playerId, Func<PlayerCall, GameRecord, T> work) where T : class, IMessage<T>, new() =>
        OfPlayer(context, playerId, call => call.Account.Game is { } game
            ? work(call, game)
            : ReplyWith<T>(ErrorCode.PlayerGetplayerforgameNotRegisteredForGame));

    /// <summary>Refuses a call for something that this server doesn't offer or doesn't have.</summary>
    public Task<T> Refused<T>(ServerCallContext context, string playerId = "", ErrorCode code = ErrorCode.ServiceUnavailable)
        where T : class, IMessage<T>, new() =>
        OfPlayer(context, playerId, _ => ReplyWith<T>(code));

    /// <summary>Creates a reply that contains only a status. Any code except Success refuses the call.</summary>
    public static T ReplyWith<T>(ErrorCode code, string message = "") where T : class, IMessage<T>, new()
    {
        var reply = new T();
        Replies.StatusFieldOf(reply)!.SetValue(reply, new Status { Code = code, Message = message });
        return reply;
    }

    public static string TokenOf(ServerCallContext context) => Bills.TokenOf(context.GetHttpContext());

    async Task<T> InTurn<T>(ServerCallContext context, Func<StoreTransaction, T> work) where T : class, IMessage<T>
    {
        var bill = bills.Of(context.GetHttpContext());
        // The store only queues the work here, and charges it to the current bill of this thread.
        Task<T> answer = bill.RunAndCharge(() => store.RunAsync(Answer, keep: IsSuccess, kind: context.Method));
        var reply = await answer;
        bill.AddMessage(reply.CalculateSize());
        return reply;

        T Answer(StoreTransaction transaction) => Stamp(work(transaction));
    }

    /// <summary>Writes the server's time into the reply's status.</summary>
    T Stamp<T>(T reply) where T : class, IMessage<T>
    {
        var accessor = Replies.StatusFieldOf(reply)!;
        if (accessor.GetValue(reply) is not Status status)
        {
            status = new Status();
            accessor.SetValue(reply, status);
        }
        status.ServerTime = clock.UtcSeconds;
        return reply;
    }

    static bool IsSuccess<T>(T reply) where T : class, IMessage<T> => Replies.StatusOf(reply)!.Code == ErrorCode.Success;
}
