using Api;
using Grpc.Core;

namespace Server;

/// <summary>
/// Answers the backend's calls for chat channels, which aren't used: the list is always empty, and all changes are refused. The channels of the text chat
/// belong to <see cref="Chat.ChatHub"/>.
/// </summary>
public sealed class ChatService(Calls calls) : Api.Chat.ChatBase
{
    public override Task<ListChannelsForPlayerReply> ListChannelsForPlayer(ListChannelsForPlayerRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new ListChannelsForPlayerReply());

    // The request doesn't name the player who asks, so only the session counts.
    public override Task<FetchOnlineStatusReply> FetchOnlineStatus(FetchOnlineStatusRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, playerId: "", _ => new FetchOnlineStatusReply());

    public override Task<FetchChannelReply> FetchChannel(FetchChannelRequest request, ServerCallContext context) =>
        calls.Refused<FetchChannelReply>(context, request.PlayerId, ErrorCode.ChatFetchchannelNotAMember);

    public override Task<JoinChannelReply> JoinChannel(JoinChannelRequest request, ServerCallContext context) =>
        calls.Refused<JoinChannelReply>(context);
    public override Task<UpdateChannelReply> UpdateChannel(UpdateChannelRequest request, ServerCallContext context) =>
        calls.Refused<UpdateChannelReply>(context);
    public override Task<DeleteChannelReply> DeleteChannel(DeleteChannelRequest request, ServerCallContext context) =>
        calls.Refused<DeleteChannelReply>(context);
    public override Task<UpdateMessageReply> UpdateMessage(UpdateMessageRequest request, ServerCallContext context) =>
        calls.Refused<UpdateMessageReply>(context);
}
