/*
 * Lists held rewards, pays them out, and holds a new one when a player has watched an ad. The
 * methods run in calls.InGame on the player's game record, and HeldRewards does the work on it.
 * RegisterWatchAd replies with the held entry, while the rewards themselves are returned by
 * ClaimEscrow.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>Lists and pays the rewards that are held for a player.</summary>
public sealed class EscrowService(Calls calls, HeldRewards held) : Escrow.EscrowBase
{
    /// <summary>
    /// An empty list of types means no filter; with two types, entries of either one are returned.
    /// </summary>
    public override Task<GetEscrowsReply> GetEscrows(GetEscrowsRequest request, ServerCallContext context) =>
        calls.InGame<GetEscrowsReply>(context, request.PlayerId, (call, game) => new()
        {
            Escrows = { held.All(game, call.Now).Where(entry => request.EscrowTypes.Count == 0 || request.EscrowTypes.Contains(entry.Type)) },
        });

    public override Task<ClaimEscrowReply> ClaimEscrow(ClaimEscrowRequest request, ServerCallContext context) =>
        calls.InGame<ClaimEscrowReply>(context, request.PlayerId, (call, game) =>
        {
            var grant = new Grant();
            // A single id takes precedence: if it is set, the list of ids is ignored.
            var code = request.EscrowId != ""
                ? held.Claim(game, request.EscrowId, call.Now, grant)
                : held.ClaimAll(game, request.EscrowIds, call.Now, grant);
            if (code != ErrorCode.Success)
                return Calls.ReplyWith<ClaimEscrowReply>(code);
            return new() { Rewards = { grant.Shown } };
        });

    public override Task<RegisterWatchAdReply> RegisterWatchAd(RegisterWatchAdRequest request, ServerCallContext context) =>
        calls.InGame<RegisterWatchAdReply>(context, request.PlayerId, (call, game) =>
        {
            // Null means that nothing is held for this placement, which the client sees as no
            // rewards.
            if (held.HoldForAd(game, request.PlacementId, call.Now) is not { } entry)
                return Calls.ReplyWith<RegisterWatchAdReply>(ErrorCode.PlayerClaimescrowNoRewards);
            return new() { Escrow = entry };
        });
}
