using Api;

namespace Client;

/// <summary>The offers made to a player.</summary>
public interface IOfferPackService
{
    Task<VLAPIResponse<List<OfferDetail>>> GetOfferPacks(string playerId, string gameId, List<string> offerTypes);
    Task<VLAPIResponse<List<Reward>>> ClaimCrate(string playerId, string gameId, string offerId, int claimNo);
    Task<VLAPIResponse<Dictionary<string, UnClaimOfferList>>> GetUnClaimOffers(string playerId, string gameId);
}
