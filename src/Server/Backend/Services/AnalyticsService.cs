using Api;
using Grpc.Core;

namespace Server;

/// <summary>Receives analytics events from clients. They are written to the log after the call's transaction, so that other calls don't have to wait.</summary>
public sealed class AnalyticsService(Calls calls, EventLog log, Bills bills) : Analytics.AnalyticsBase
{
    const int kMostEvents = 300;

    public override async Task<PublishEventsReply> PublishEvents(PublishEventsRequest request, ServerCallContext context)
    {
        var player = "";
        var reply = await calls.OfPlayer(context, request.PlayerId, call =>
        {
            player = call.Account.Id;
            return new PublishEventsReply();
        });
        // Without a valid session, the call above has thrown. So the player is known here.
        var isWritten = request.EventAsJson.Count <= kMostEvents
            && await log.WriteAsync(payer: bills.Of(player), player, request.EventType, request.EventAsJson, reply.Status.ServerTime);
        return isWritten ? reply : await calls.Refused<PublishEventsReply>(context, player, ErrorCode.AnalyticsPublisheventsPublishFailed);
    }
}
