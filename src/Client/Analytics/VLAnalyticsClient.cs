using Api;
using Grpc.Core;

namespace Client;

/// <summary>Client of the analytics service, which writes events to the server's log.</summary>
public sealed class VLAnalyticsClient(ChannelBase channel) : GRPCClientBase
{
    readonly Api.Analytics.AnalyticsClient _client = new(channel);

    public Task<VLAPIResponse<bool>> PublishEvents(string gameId, string playerId, string eventType, string dataAsJson)
    {
        var request = new PublishEventsRequest { GameId = gameId, PlayerId = playerId, EventType = eventType, EventAsJson = { dataAsJson } };
        return Send(_client.PublishEventsAsync, request, reply => IsDone(reply.Status));
    }
}
