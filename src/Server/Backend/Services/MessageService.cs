using Api;
using Grpc.Core;

namespace Server;

/// <summary>The inbox.</summary>
public sealed class MessageService(Calls calls, Inbox inbox) : Message.MessageBase
{
    public override Task<GetMessagesReply> GetMessages(GetMessagesRequest request, ServerCallContext context) =>
        calls.InGame<GetMessagesReply>(context, request.PlayerId, (call, game) => new() { Messages = { inbox.Open(game, call.Now) } });

    /// <summary>Players don't write into each other's inboxes.</summary>
    public override Task<PostMessageReply> PostMessage(PostMessageRequest request, ServerCallContext context) => calls.Refused<PostMessageReply>(context, "");

    public override Task<PerformActionReply> PerformAction(PerformActionRequest request, ServerCallContext context) =>
        calls.InGame<PerformActionReply>(context, request.PlayerId, (call, game) =>
            Calls.Refuse<PerformActionReply>(inbox.Act(game, request.MessageId, request.Action, call.Now) ? ErrorCode.Success : ErrorCode.MissingData));

    /// <summary>Computers have no push messages; what others ask is found by the next look at the requests.</summary>
    public override Task<SendPushReply> SendPush(SendPushRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => Calls.Refuse<SendPushReply>(ErrorCode.PartialMessageDelivery));
}
