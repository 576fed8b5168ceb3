/*
 * Wraps the gRPC calls for held rewards so that callers get plain lists or entries in a
 * VLAPIResponse. Each method passes three things to Send, inherited from the base class: the
 * generated call, the request, and a function that picks the needed part of the reply.
 */
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the service that holds rewards until the player claims them.</summary>
public sealed class VLEscrowClient(ChannelBase channel) : GRPCClientBase
{
    readonly Escrow.EscrowClient _escrowClient = new(channel);

    public Task<VLAPIResponse<List<EscrowEntry>>> GetEscrows(string gameId, string playerId) =>
        Send(_escrowClient.GetEscrowsAsync, new GetEscrowsRequest { PlayerId = playerId, GameId = gameId }, reply => reply.Escrows.ToList());

    public Task<VLAPIResponse<List<Reward>>> ClaimEscrow(string playerId, string escrowId) =>
        Send(_escrowClient.ClaimEscrowAsync, new ClaimEscrowRequest { PlayerId = playerId, EscrowId = escrowId }, reply => reply.Rewards.ToList());

    /// <summary>
    /// Uses the same server call as ClaimEscrow, but fills the repeated EscrowIds and leaves
    /// EscrowId unset. The rewards come back as one list.
    /// </summary>
    public Task<VLAPIResponse<List<Reward>>> ClaimEscrows(string playerId, IEnumerable<string> escrowIds) =>
        Send(_escrowClient.ClaimEscrowAsync, new ClaimEscrowRequest { PlayerId = playerId, EscrowIds = { escrowIds } }, reply => reply.Rewards.ToList());

    public Task<VLAPIResponse<EscrowEntry>> RegisterWatchAdrequest(string gameId, string playerId, string placementId) =>
        Send(_escrowClient.RegisterWatchAdAsync,
            new RegisterWatchAdRequest { PlayerId = playerId, PlacementId = placementId, GameId = gameId }, reply => reply.Escrow);
}
