/*
 * Wraps the calls of the message service in the inherited Send, which takes the client's method, a
 * filled request and a function that turns the reply into the result. Callers get a VLAPIResponse
 * around that result, not the raw reply.
 */
using Api;
using Client;
using Grpc.Core;

namespace VelMora.Core;

/// <summary>Calls the server's message service, for the inbox and for notifications to other players.</summary>
public sealed class VLMessageClient(ChannelBase channel) : GRPCClientBase, IInboxService
{
    readonly Message.MessageClient _client = new(channel);

    /// <summary>
    /// The spread copies the reply's messages into a new collection of their own.
    /// </summary>
    public Task<VLAPIResponse<IEnumerable<PlayerMessage>>> FetchMessages(string gameId, string playerId) =>
        Send<GetMessagesRequest, GetMessagesReply, IEnumerable<PlayerMessage>>(
            _client.GetMessagesAsync, new GetMessagesRequest { PlayerId = playerId, GameId = gameId }, reply => [.. reply.Messages]);

    public Task<VLAPIResponse<bool>> PerformMessageAction(string gameId, string playerId, string messageId, string action) =>
        Send(_client.PerformActionAsync,
            new PerformActionRequest { PlayerId = playerId, GameId = gameId, Action = action, MessageId = messageId }, reply => IsDone(reply.Status));

    /// <summary>
    /// The collection initializer adds the receivers to the list that the request already has, so
    /// receiverIds must not be null.
    /// </summary>
    public Task<VLAPIResponse<bool>> SendPush(string gameId, string playerId, IEnumerable<string> receiverIds, string templateId, string dataAsJson) =>
        Send(_client.SendPushAsync,
            new SendPushRequest { PlayerId = playerId, GameId = gameId, TemplateId = templateId, ToPlayerIds = { receiverIds }, DataAsJson = dataAsJson },
            reply => IsDone(reply.Status));
}
