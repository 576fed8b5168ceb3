using Api;

namespace Client;

/// <summary>Fetches the server's offers and caches them by type.</summary>
public sealed class OfferPackManager(IOfferPackService offerPackService, IOfferEventHandler? offerEventHandler, OfferPurchaseDataTracker dataTracker)
{
    readonly Dictionary<string, OrderedDictionary<string, OfferPack>> cachedOffers = [];

    /// <summary>True if the `EndTime` of an offer has passed: it has ended or can be claimed again. The offers then have to be fetched again.</summary>
    public bool IsOld => cachedOffers.Values.SelectMany(offers => offers.Values).Any(pack => pack.EndTime < VLSDKManager.ServerTimestamp);

    /// <summary>Fetches the offers. Without a response, returns the cached ones, or null.</summary>
    public async Task<List<OfferPack>?> FetchOfferPacks(
        string playerId, string gameId, List<string> offerTypes, bool removeCachedOffers, bool refreshOfferTimers)
    {
        if (refreshOfferTimers && offerEventHandler != null) await offerEventHandler.FetchOfferTimers();
        var response = await offerPackService.GetOfferPacks(playerId, gameId, offerTypes);
        if (response is not { IsSuccess: true, Response: { } details }) return GetCachedOfferPacks(offerTypes);
        var fetched = details.Select(detail => new OfferPack(detail)).Where(IsReadable).ToList();
        var offersWithTask = fetched.FindAll(pack => pack.RequiresTaskFetch);
        // Refreshing one offer fetches the tasks of all. WithTask then finds them.
        if (offersWithTask.Count > 0) await RefreshOfferTask(offersWithTask[0]);
        var packs = fetched.ConvertAll(pack => pack.RequiresTaskFetch ? pack.WithTask() : pack);
        offerEventHandler?.HandleOfferFetched([.. packs.OrderBy(pack => pack.Priority)]);
        CacheOffers(packs, offerTypes, removeCachedOffers);
        return packs;
    }

    /// <summary>Counts a claimed offer for the missions, and fetches the offers again. To be called after each claim.</summary>
    public async Task HandleOfferClaimSuccess(string playerId, string gameId, OfferPack offerPack)
    {
        dataTracker.IncrementOfferClaim(offerPack);
        // The server no longer lists an offer that is sold only once, so it mustn't stay in the cache.
        bool isSoldOnce = !offerPack.IsConsumable;
        await FetchOfferPacks(playerId, gameId, [offerPack.Type], removeCachedOffers: isSoldOnce, refreshOfferTimers: false);
    }

    /// <summary>If the offer has a task, fetches the tasks of all offers again.</summary>
    public Task RefreshOfferTask(OfferPack offerPack) => offerPack.Refresh(shouldForceRefresh: true);

    /// <summary>Claims all rewards of offers that the server still holds. Returns null if they can't be fetched.</summary>
    public async Task<List<Reward>?> ClaimUnclaimedOffers(string playerId, string gameId)
    {
        if (await offerPackService.GetUnClaimOffers(playerId, gameId) is not { IsSuccess: true, Response: { } unclaimed }) return null;
        var rewards = new List<Reward>();
        foreach (var (offerId, claims) in unclaimed)
            foreach (var claim in claims.UnClaimOffers)
            {
                var response = await offerPackService.ClaimCrate(playerId, gameId, offerId, claim.ClaimNo);
                if (response.IsSuccess) rewards.AddRange(claim.Rewards);
            }
        return rewards;
    }

    /// <summary>The cached offers that haven't ended, with their tasks; null if there are none of these types in the cache.</summary>
    public List<OfferPack>? GetCachedOfferPacks(List<string> offerTypes, Predicate<OfferPack>? predicate = null)
    {
        var cachedTypes = offerTypes.FindAll(cachedOffers.ContainsKey);
        if (cachedTypes.Count == 0) return null;
        var running = cachedTypes.SelectMany(type => cachedOffers[type].Values).Where(IsRunning).Select(pack => pack.WithTask());
        return [.. running.Where(pack => predicate is null || predicate(pack))];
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

    /// <summary>Whether the data of the offer could be read. An offer without data counts as readable.</summary>
    static bool IsReadable(OfferPack pack) => pack.PackCustomData != null || string.IsNullOrEmpty(pack.GetPackDetail()?.Attribute?.DataAsJson);

    static bool IsRunning(OfferPack pack) => pack.EndTime - VLSDKManager.ServerTimestamp >= 1;
}
