using Api;
using Grpc.Core;

namespace Server;

/// <summary>Lists the events, and describes single ones with the player's status.</summary>
public sealed class EventService(Calls calls, Events events, SignUps signUps, Winners winners) : Event.EventBase
{
    // The request names no player, so the session alone tells who calls.
    public override Task<FetchEventsReply> FetchEvents(FetchEventsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, playerId: "", call => new FetchEventsReply { Events = { events.InOrder(call.Now).Select(entry => Describe(call, entry)) } });

    public override Task<FetchEventDetailsReply> FetchEventDetails(FetchEventDetailsRequest request, ServerCallContext context) =>
        calls.InGame<FetchEventDetailsReply>(context, request.PlayerId, (call, game) =>
        {
            if (events.Find(request.EventId) is not { } entry)
                return Calls.ReplyWith<FetchEventDetailsReply>(ErrorCode.EventNotFound);
            return new() { Event = Describe(call, entry), PlayerEventEntryStatus = signUps.EventStatusOf(game, listId: entry.Eligibility.Id, call.Now) };
        });

    EventEntry Describe(PlayerCall call, GameEvent entry) => events.Describe(entry, call.Now, winners.Of(call, entry));
}
