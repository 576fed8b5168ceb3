/*
 * Sends the offer requests over gRPC and turns each reply into plain collections. InitChannel
 * supplies the real channel and the callback for changed player records, so it has to run before
 * the requests. Of the three calls, only a claim also passes on a player record.
 */
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the server's offer service.</summary>
public sealed class OfferPackService : RecordKeepingClient, IOfferPackService, ISDKService
{
    Offer.OfferClient client = new(NoChannel.Instance);

    public override string ClientId => ServiceIds.OfferPackId;

    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onUpdate)
    {
        client = new Offer.OfferClient(channel);
        onPlayerGameUpdate = onUpdate;
    }

    /// <summary>
    /// The list of types must not be null, since the initializer adds its elements to the request's
    /// repeated field, which rejects null.
    /// </summary>
    public Task<VLAPIResponse<List<OfferDetail>>> GetOfferPacks(string playerId, string gameId, List<string> offerTypes) => Send(client.GetOffersAsync,
        new GetOffersRequest { GameId = gameId, PlayerId = playerId, DeviceType = deviceType, OfferTypes = { offerTypes } }, reply => reply.Offers.ToList());

    public Task<VLAPIResponse<List<Reward>>> ClaimCrate(string playerId, string gameId, string offerId, int claimNo) =>
        Send(client.ClaimOfferAsync, new ClaimOfferRequest { GameId = gameId, PlayerId = playerId, OfferId = offerId, ClaimNo = claimNo }, reply =>
        {
            // Passes on the player's record before the rewards are returned, so the update comes
            // before the caller sees them.
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted);
            return reply.Rewards.ToList();
        });

    public Task<VLAPIResponse<Dictionary<string, UnClaimOfferList>>> GetUnClaimOffers(string playerId, string gameId) => Send(client.GetUnClaimOffersAsync,
        new GetUnClaimOffersRequest { GameId = gameId, PlayerId = playerId }, reply => new Dictionary<string, UnClaimOfferList>(reply.UnClaimOfferList));
}
