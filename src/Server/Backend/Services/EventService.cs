using Api;
using Grpc.Core;

namespace Server;

/// <summary>Lists the events and where a player stands with them.</summary>
public sealed class EventService(Calls calls, Events events) : Event.EventBase
{
    public override Task<FetchEventsReply> FetchEvents(FetchEventsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, "", _ => new FetchEventsReply { Events = { events.All } });

    public override Task<FetchEventDetailsReply> FetchEventDetails(FetchEventDetailsRequest request, ServerCallContext context) =>
        calls.InGame<FetchEventDetailsReply>(context, request.PlayerId, (_, game) => events.Find(request.EventId) is { } entry
            ? new() { Event = events.Describe(entry), PlayerEventEntryStatus = SignUps.EntryOf(game, entry.Eligibility.Id) }
            : Calls.Refuse<FetchEventDetailsReply>(ErrorCode.EventNotFound));
}
