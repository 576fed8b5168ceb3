using Api;
using Grpc.Core;
using Protocol;

namespace Server;

/// <summary>The calls for the player's inbox and for push notifications to other players.</summary>
public sealed class MessageService(Calls calls, Inbox inbox, Requests requests, Referrals referrals) : Message.MessageBase
{
    public override Task<GetMessagesReply> GetMessages(GetMessagesRequest request, ServerCallContext context) =>
        calls.InGame<GetMessagesReply>(context, request.PlayerId, (call, game) => new() { Messages = { inbox.Open(game, call.Now) } });

    /// <summary>Refused, since players can't write into each other's inboxes.</summary>
    public override Task<PostMessageReply> PostMessage(PostMessageRequest request, ServerCallContext context) =>
        calls.Refused<PostMessageReply>(context);

    public override Task<PerformActionReply> PerformAction(PerformActionRequest request, ServerCallContext context) =>
        calls.InGame<PerformActionReply>(context, request.PlayerId, (call, game) =>
        {
            var isDone = inbox.Act(game, request.MessageId, request.Action, call.Now);
            return Calls.ReplyWith<PerformActionReply>(isDone ? ErrorCode.Success : ErrorCode.MissingData);
        });

    /// <summary>
    /// Sends a push to another player. It must be about something that exists between the two: a friendship, an invitation or a referral.
    /// </summary>
    public override Task<SendPushReply> SendPush(SendPushRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call =>
        {
            var isSent = false;
            if (request.ToPlayerIds is [var receiver] && Json.ReadObject(request.DataAsJson) is { } notice)
                isSent = Send(call, receiver, notice);
            return Calls.ReplyWith<SendPushReply>(isSent ? ErrorCode.Success : ErrorCode.PartialMessageDelivery);
        });

    /// <summary>Sends the push if its type is known and its reason exists. Returns whether it was sent.</summary>
    bool Send(PlayerCall call, string receiver, Dictionary<string, object?> notice)
    {
        var data = notice.GetValueOrDefault("data") as Dictionary<string, object?>;
        var type = data?.GetValueOrDefault("type");
        return type switch
        {
            "poke" => inbox.Poke(call, receiver),
            "mreq" => requests.Announce(call, receiver, notice.GetValueOrDefault("tag") as string ?? ""),
            "ref_acc" => referrals.Announce(call, receiver),
            _ => false,
        };
    }
}
