using Api;
using Grpc.Core;
using Protocol;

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

    /// <summary>Computers have no push messages: requests travel by the chat line, and a poke waits in the friend's inbox.</summary>
    public override Task<SendPushReply> SendPush(SendPushRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => Calls.Refuse<SendPushReply>(
            IsPoke(request) && inbox.Poke(call, request.ToPlayerIds[0]) ? ErrorCode.Success : ErrorCode.PartialMessageDelivery));

    static bool IsPoke(SendPushRequest request) =>
        request.ToPlayerIds.Count == 1 && Json.ReadObject(request.DataAsJson)?.GetValueOrDefault("data") is Dictionary<string, object?> link
            && link.GetValueOrDefault("type") is "poke";
}
