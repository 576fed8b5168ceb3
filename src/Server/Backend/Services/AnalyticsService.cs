using Api;
using Grpc.Core;

namespace Server;

/// <summary>Takes the events that games hand in.</summary>
public sealed class AnalyticsService(Calls calls, EventBook book) : Analytics.AnalyticsBase
{
    public override Task<PublishEventsReply> PublishEvents(PublishEventsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => book.Write(call.Account.Id, request.EventType, request.EventAsJson, call.Now)
            ? new PublishEventsReply()
            : Calls.Refuse<PublishEventsReply>(ErrorCode.AnalyticsPublisheventsPublishFailed));
}
