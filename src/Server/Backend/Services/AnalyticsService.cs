using Api;
using Grpc.Core;

namespace Server;

/// <summary>Takes the events that games hand in.</summary>
public sealed class AnalyticsService(Calls calls, EventLog log) : Analytics.AnalyticsBase
{
    public override Task<PublishEventsReply> PublishEvents(PublishEventsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => log.Write(call.Account.Id, request.EventType, request.EventAsJson, call.Now)
            ? new PublishEventsReply()
            : Calls.Refuse<PublishEventsReply>(ErrorCode.AnalyticsPublisheventsPublishFailed));
}
