using Api;
using Grpc.Core;

namespace Server;

/// <summary>Lists the packs on sale. Players get the contents of a pack when they buy it, so nothing has to be claimed.</summary>
public sealed class OfferService(Calls calls, Offers offers) : Offer.OfferBase
{
    public override Task<GetOffersReply> GetOffers(GetOffersRequest request, ServerCallContext context) =>
        calls.InGame<GetOffersReply>(context, request.PlayerId, (call, game) => new() { Offers = { offers.Open(game, request.OfferTypes, call.Now) } });

    public override Task<GetUnClaimOffersReply> GetUnClaimOffers(GetUnClaimOffersRequest request, ServerCallContext context) =>
        calls.InGame<GetUnClaimOffersReply>(context, request.PlayerId, (_, _) => new());

    public override Task<ClaimOfferReply> ClaimOffer(ClaimOfferRequest request, ServerCallContext context) =>
        calls.InGame<ClaimOfferReply>(context, request.PlayerId, (_, _) => Calls.ReplyWith<ClaimOfferReply>(ErrorCode.PlayerClaimNoRewardsAvailable));
}
