using Api;

namespace Client;

/// <summary>Fetches the server's offers and caches them by type.</summary>
public sealed class OfferPackManager(IOfferPackService offerPackService, IOfferEventHandler? offerEventHandler, OfferPurchaseDataTracker dataTracker)
{
    readonly Dictionary<string, OrderedDictionary<string, OfferPack>> cachedOffers = [];

    /// <summary>True if an offer has ended or can be claimed again since the last fetch, so that the offers have to be fetched again.</summary>
    public bool IsOld => cachedOffers.Values.Any(offers => offers.Values.Any(pack => pack.EndTime < VLSDKManager.ServerTimestamp));

    /// <summary>Fetches the offers. Without a response, returns the cached ones, or null.</summary>
    public async Task<List<OfferPack>?> FetchOfferPacks(
        string playerId, string gameId, List<string> offerTypes, bool removeCachedOffers, bool refreshOfferTimers)
    {
        if (refreshOfferTimers && offerEventHandler != null) await offerEventHandler.FetchOfferTimers();
        var response = await offerPackService.GetOfferPacks(playerId, gameId, offerTypes);
        if (response is not { IsSuccess: true, Response: { } details }) return GetCachedOfferPacks(offerTypes);
        // Offers with unreadable data are skipped.
        var packs = details.Select(detail => new OfferPack(detail))
            .Where(pack => pack.PackCustomData != null || string.IsNullOrEmpty(pack.GetPackDetail()?.Attribute?.DataAsJson)).ToList();
        // One request fetches the tasks of all offers.
        if (packs.Find(pack => pack.RequiresTaskFetch) is { Exists: true } gated) await RefreshOfferTask(gated);
        packs = packs.ConvertAll(pack => pack.RequiresTaskFetch ? pack.WithTask() : pack);
        offerEventHandler?.HandleOfferFetched([.. packs.OrderBy(pack => pack.Priority)]);
        CacheOffers(packs, offerTypes, removeCachedOffers);
        return packs;
    }

    /// <summary>Counts a claimed offer for the missions, and fetches the offers again. To be called after each claim.</summary>
    public async Task HandleOfferClaimSuccess(string playerId, string gameId, OfferPack offerPack)
    {
        dataTracker.IncrementOfferClaim(offerPack);
        await FetchOfferPacks(playerId, gameId, [offerPack.Type], !offerPack.IsConsumable, false);
    }

    /// <summary>Fetches the task of the offer again.</summary>
    public Task RefreshOfferTask(OfferPack offerPack) => offerPack.Refresh(true);

    /// <summary>Claims all rewards of offers that the server still holds. Returns null if they can't be fetched.</summary>
    public async Task<List<Reward>?> ClaimUnclaimedOffers(string playerId, string gameId)
    {
        if (await offerPackService.GetUnClaimOffers(playerId, gameId) is not { IsSuccess: true, Response: { } unclaimed }) return null;
        var rewards = new List<Reward>();
        foreach (var (offerId, claims) in unclaimed)
            foreach (var claim in claims.UnClaimOffers)
                if ((await offerPackService.ClaimCrate(playerId, gameId, offerId, claim.ClaimNo)).IsSuccess)
                    rewards.AddRange(claim.Rewards);
        return rewards;
    }

    /// <summary>The cached offers that haven't ended, with their tasks; null if none of the types has been fetched.</summary>
    public List<OfferPack>? GetCachedOfferPacks(List<string> offerTypes, Predicate<OfferPack>? predicate = null)
    {
        var cachedTypes = offerTypes.FindAll(cachedOffers.ContainsKey);
        if (cachedTypes.Count == 0) return null;
        return [.. cachedTypes.SelectMany(type => cachedOffers[type].Values).Where(IsRunning).Select(pack => pack.WithTask())
            .Where(pack => predicate?.Invoke(pack) ?? true)];
    }

    public void CacheOffers(List<OfferPack> offers, List<string> offerTypes, bool removeOldOffers)
    {
        if (removeOldOffers) offerTypes.ForEach(RemoveOffer);
        offers.ForEach(AddOffer);
    }

    public void AddOffer(OfferPack offerPack)
    {
        if (!cachedOffers.TryGetValue(offerPack.Type, out var offers)) cachedOffers[offerPack.Type] = offers = [];
        offers[offerPack.Id] = offerPack;
    }

    public void RemoveOffer(string offerType) => cachedOffers.Remove(offerType);

    static bool IsRunning(OfferPack pack) => pack.EndTime - VLSDKManager.ServerTimestamp >= 1;
}
