using Api;
using Grpc.Core;

namespace Server;

public sealed class RequestService(Calls calls, Requests requests) : Request.RequestBase
{
    public override Task<SendReply> Send(SendRequest request, ServerCallContext context) =>
        calls.InGame<SendReply>(context, request.PlayerId, (call, _) =>
        {
            var code = request.Data is null ? ErrorCode.RequestSendInvalid : requests.Send(call, request.Data, request.ExpireAt);
            return Calls.ReplyWith<SendReply>(code);
        });

    /// <summary>Answers a request. The session tells who answers, whatever the message says.</summary>
    public override Task<RespondReply> Respond(RespondRequest request, ServerCallContext context) =>
        calls.InGame<RespondReply>(context, playerId: "", (call, _) => Calls.ReplyWith<RespondReply>(Requests.Answer(call, request)));

    public override Task<PendingRequestsReply> PendingRequests(PendingRequestsRequest request, ServerCallContext context) =>
        calls.InGame<PendingRequestsReply>(context, request.RequestingId, (call, game) =>
        {
            // Whenever the client fetches the friend requests, there may be a new one from a bot.
            if (request.Type == RequestType.Friend)
                requests.SendFriendRequestFromBot(call, game);
            return new() { Requests = { Requests.Pending(call, request.Type) } };
        });
}
