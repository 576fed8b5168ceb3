using Api;
using Grpc.Core;

namespace Server;

/// <summary>Lists the events and where a player stands with them.</summary>
public sealed class EventService(Calls calls, Events events) : Event.EventBase
{
    public override Task<FetchEventsReply> FetchEvents(FetchEventsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, "", _ => new FetchEventsReply { Events = { events.All } });

    public override Task<FetchEventDetailsReply> FetchEventDetails(FetchEventDetailsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => events.Find(request.EventId) is { } entry
            ? new FetchEventDetailsReply { Event = events.Describe(entry) }
            : Calls.Refuse<FetchEventDetailsReply>(ErrorCode.EventNotFound));
}
