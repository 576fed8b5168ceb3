/*
 * Fetches events through the generated gRPC client and converts them to GameEventEntryDetail. Both
 * methods hand Send the client call, its request and a function that converts the reply.
 */
using Api;
using Client;
using Grpc.Core;

namespace VelMora.Core;

/// <summary>Client of the backend's event service.</summary>
public sealed class GameEventService(ChannelBase channel) : GRPCClientBase, IGameEventService
{
    readonly Event.EventClient eventClient = new(channel);

    /// <summary>
    /// Entries in this list carry PlayerEventNoStatus whatever the player's status is;
    /// FetchEventDetails takes the status from its reply.
    /// </summary>
    public Task<VLAPIResponse<List<GameEventEntryDetail>>> FetchAvailable(string gameId, string playerId) =>
        Send(eventClient.FetchEventsAsync, new FetchEventsRequest { GameId = gameId },
            reply => reply.Events.Select(entry => new GameEventEntryDetail(entry, PlayerEventEntryStatus.PlayerEventNoStatus)).ToList());

    /// <summary>
    /// A reply without an event is converted to null.
    /// </summary>
    public Task<VLAPIResponse<GameEventEntryDetail>> FetchEventDetails(string gameId, string playerId, string eventId) =>
        Send(eventClient.FetchEventDetailsAsync, new FetchEventDetailsRequest { GameId = gameId, EventId = eventId, PlayerId = playerId },
            reply => reply.Event == null ? null : new GameEventEntryDetail(reply.Event, reply.PlayerEventEntryStatus));
}
