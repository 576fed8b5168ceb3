/*
 * Lets callers use offers without knowing the gRPC client. Its methods take the player before the
 * game, unlike IAnnouncementService; both are strings, so the compiler accepts a swap.
 */
using Api;

namespace Client;

/// <summary>Fetches a player's offers and claims their rewards.</summary>
public interface IOfferPackService
{
    Task<VLAPIResponse<List<OfferDetail>>> GetOfferPacks(string playerId, string gameId, List<string> offerTypes);
    Task<VLAPIResponse<List<Reward>>> ClaimCrate(string playerId, string gameId, string offerId, int claimNo);
    Task<VLAPIResponse<Dictionary<string, UnClaimOfferList>>> GetUnClaimOffers(string playerId, string gameId);
}
