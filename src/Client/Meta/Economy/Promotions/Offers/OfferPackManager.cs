using Api;

namespace Client;

/// <summary>Fetches the offers of the server and keeps them, by their type.</summary>
public sealed class OfferPackManager(IOfferPackService offerPackService, IOfferEventHandler? offerEventHandler, OfferPurchaseDataTracker dataTracker)
{
    readonly Dictionary<string, OrderedDictionary<string, OfferPack>> cachedOffers = [];

    /// <summary>One has run out since they came, or can be taken again: only the server knows what follows.</summary>
    public bool IsOld => cachedOffers.Values.Any(offers => offers.Values.Any(pack => pack.EndTime < VLSDKManager.ServerTimestamp));

    /// <summary>Without an answer of the server: what is known already, or null.</summary>
    public async Task<List<OfferPack>?> FetchOfferPacks(
        string playerId, string gameId, List<string> offerTypes, bool removeCachedOffers, bool refreshOfferTimers)
    {
        if (refreshOfferTimers && offerEventHandler != null) await offerEventHandler.FetchOfferTimers();
        var response = await offerPackService.GetOfferPacks(playerId, gameId, offerTypes);
        if (response is not { IsSuccess: true, Response: { } details }) return GetCachedOfferPacks(offerTypes);
        // A broken offer costs only itself.
        var packs = details.Select(detail => new OfferPack(detail))
            .Where(pack => pack.PackCustomData != null || string.IsNullOrEmpty(pack.GetPackDetail()?.Attribute?.DataAsJson)).ToList();
        // One call brings the tasks of all.
        if (packs.Find(pack => pack.RequiresTaskFetch) is { Exists: true } gated) await RefreshOfferTask(gated);
        packs = packs.ConvertAll(pack => pack.RequiresTaskFetch ? pack.WithTask() : pack);
        offerEventHandler?.HandleOfferFetched([.. packs.OrderBy(pack => pack.Priority)]);
        CacheOffers(packs, offerTypes, removeCachedOffers);
        return packs;
    }

    /// <summary>Call it after an offer was taken.</summary>
    public async Task HandleOfferClaimSuccess(string playerId, string gameId, OfferPack offerPack)
    {
        dataTracker.IncrementOfferClaim(offerPack);
        await FetchOfferPacks(playerId, gameId, [offerPack.Type], !offerPack.IsConsumable, false);
    }

    /// <summary>What the server says of its task now.</summary>
    public Task RefreshOfferTask(OfferPack offerPack) => offerPack.Refresh(true);

    /// <summary>Takes all that the server still holds for the player; null if it does not say.</summary>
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

    /// <summary>Those that can be had now, each with its task; null if none of these types was ever fetched.</summary>
    public List<OfferPack>? GetCachedOfferPacks(List<string> offerTypes, Predicate<OfferPack>? predicate = null)
    {
        var held = offerTypes.FindAll(cachedOffers.ContainsKey);
        if (held.Count == 0) return null;
        return [.. held.SelectMany(type => cachedOffers[type].Values).Where(IsRunning).Select(pack => pack.WithTask())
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
