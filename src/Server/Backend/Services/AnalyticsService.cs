using Api;
using Grpc.Core;

namespace Server;

/// <summary>Takes events and keeps none: each player has his own log.</summary>
public sealed class AnalyticsService(Calls calls) : Analytics.AnalyticsBase
{
    public override Task<PublishEventsReply> PublishEvents(PublishEventsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new PublishEventsReply());
}
