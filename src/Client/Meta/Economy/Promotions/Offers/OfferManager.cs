/*
 * Gives callers their offers: fetches them through offerPackManager, filters its cache for each
 * question, and sells an offer for currency or an ad. The getters read only the cache, so they
 * find nothing until a fetch has filled it. Both ways of paying end, on success, in
 * RefreshAfterClaim, which renews tasks, counts the claim and fetches offers again before the
 * caller's callback runs. RefreshConfigs creates the config from which ClaimAdOffer takes its task
 * id, so it belongs before the first ad offer.
 */
using Api;

namespace Client;

/// <summary>Fetches the current offers and sells them.</summary>
public sealed class OfferManager : IOfferManager, IOfferEventHandler
{
    const string kShopScreen = "Shop_Screen", kAdPlacement = "free_ad_crate";
    const float kLegendaryPrice = 4.99f;

    /// <summary>
    /// Types fetched when the caller names none. GetOffers looks up only these, so offers cached
    /// under another type don't show up in the getters here.
    /// </summary>
    static readonly List<string> sTypes = ["default"];

    readonly OfferPurchaseDataTracker dataTracker = new();
    readonly OfferPackManager offerPackManager;
    CrateConfigData? crateConfigData;
    /// <summary>
    /// The last plain refresh. It is shared only while it runs; once completed, even by failing,
    /// the next call replaces it.
    /// </summary>
    Task<List<OfferPack>?>? mRefresh;

    public OfferManager()
    {
        // The pack manager calls back into this object for timers and fetched offers. It counts
        // claims on the same tracker that is registered for the missions below, so both must get
        // one instance.
        offerPackManager = new OfferPackManager(VLSDKManager.Instance.OfferPackService, this, dataTracker);
        MissionStatListener.Instance.RegisterTracker(dataTracker);
    }

    public Action<List<OfferPack>>? OnOffersFetched { get; set; }

    public bool IsOld => offerPackManager.IsOld;

    static string PlayerId => VLSDKManager.PlayerId;
    static string GameId => VLConstants.ClientGameId;
    static ITaskManager Tasks => VLSDKManager.Instance.TaskManager;

    public void Init() => RefreshOffers().Forget();

    public Task<List<OfferPack>?> RefreshOffers(List<string>? offerTypes = null, bool refreshOfferTimers = false)
    {
        // A running shared request may cover other types or skip the timers, so these calls get
        // their own.
        if (offerTypes != null || refreshOfferTimers) return GetOfferPacks(offerTypes, removeOldOffers: true, refreshOfferTimers);
        // The shop, the home screen and popups all refresh the offers after a purchase. They share one request.
        if (mRefresh is null or { IsCompleted: true }) mRefresh = GetOfferPacks(offerTypes: null, removeOldOffers: true, refreshOfferTimers: false);
        return mRefresh;
    }

    /// <summary>
    /// Old offers of the requested types are dropped only once a response has arrived. Without
    /// removeOldOffers, new offers overwrite cached ones with the same id and the rest stay.
    /// </summary>
    public Task<List<OfferPack>?> GetOfferPacks(List<string>? offerTypes, bool removeOldOffers, bool refreshOfferTimers) =>
        offerPackManager.FetchOfferPacks(PlayerId, GameId, offerTypes ?? sTypes, removeOldOffers, refreshOfferTimers);

    public Task FetchOfferTimers() => Tasks.FetchTasks(TaskType.Alltasks, clearTasks: false);
    /// <summary>
    /// Runs before the new offers are cached. A listener should use the list it is given, sorted by
    /// priority, since GetOffers still returns the earlier state.
    /// </summary>
    public void HandleOfferFetched(List<OfferPack> offerPacks) => Safely.Call(OnOffersFetched, offerPacks);
    public void RefreshConfigs() => (crateConfigData ??= new CrateConfigData()).Load();
    /// <summary>
    /// Null means that nothing of these types is cached; an empty list means that no running offer
    /// matches. A null predicate accepts all.
    /// </summary>
    public List<OfferPack>? GetOffers(Predicate<OfferPack>? predicate) => offerPackManager.GetCachedOfferPacks(sTypes, predicate);
    public List<OfferPack>? GetOfferToDisplay() => GetOffers(pack => pack.CanDisplayInStore);
    public bool HasOfferPack() => GetOfferToDisplay() is { Count: > 0 };
    /// <summary>
    /// If nothing matches, returns the default offer, whose Exists is false.
    /// </summary>
    public OfferPack GetOfferPack(string offerId) => GetOffers(pack => pack.Id == offerId)?.FirstOrDefault() ?? default;
    public bool HasHeroOffer(IHeroConfig hero) => GetHeroOfferPack(hero).Exists;

    public OfferPack GetHeroOfferPack(IHeroConfig hero)
    {
        return GetOffers(IsForHero)?.FirstOrDefault() ?? default;

        // The property pattern fails on null, so an offer without custom data is never a hero
        // offer.
        bool IsForHero(OfferPack pack) => pack is { CanDisplayInStore: true, PackCustomData: { IsCrateOffer: false, IsResourceOffer: false } }
            && HasPrice(pack)
            && pack.Rewards.Any(reward => reward.ItemId == hero.UnlockToken);
    }

    /// <summary>The rarity that suits a price. Negative prices, which no offer has, count as legendary. Unused.</summary>
    public string GetOfferRarirty(double price) => price is >= 0 and < kLegendaryPrice ? Rarity.Rare : Rarity.Legendary;

    /// <summary>Offers of the shop's daily section, which cost nothing or only an ad.</summary>
    public List<OfferPack> GetFreeDailyOffers() => GetOffers(pack => pack.PackCustomData is { IsResourceOffer: true }) ?? [];
    /// <summary>
    /// IsExpired looks at the offer's own end, CanClaim at its task. An offer whose task reward is
    /// already claimed is still in GetFreeDailyOffers but not here.
    /// </summary>
    public List<OfferPack> GetFreeDailyOffersToClaim() => GetFreeDailyOffers().FindAll(pack => pack is { IsExpired: false, CanClaim: true });
    public bool HasFreeOfferToClaim() => GetFreeDailyOffersToClaim().Count > 0;

    /// <summary>Claims all rewards of offers that the server still holds.</summary>
    public Task<List<Reward>?> ClaimUnclaimedOffers() => offerPackManager.ClaimUnclaimedOffers(PlayerId, GameId);

    public void PurchaseOffer(OfferPack offerPack, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null)
    {
        // Has to come first: All is true for an empty list, so the next check would also match and
        // fail without a claim response.
        if (offerPack.Packages.Count == 0)
            callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable,
                itemId: "", new ClaimResponse(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE, token: "")));
        else if (offerPack.Packages.All(package => package.Currency != currencyTypeUsed))
            callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable));
        else if (offerPack.PackCustomData is { IsAdOffer: true })
            ClaimAdOffer(offerPack, callback, via);
        else
            PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
            {
                item = offerPack,
                currencyTypeUsed = currencyTypeUsed,
                callback = response => OnPurchased(offerPack, response, callback).Forget(),
                via = via,
            });
    }

    async Task OnPurchased(OfferPack offerPack, PurchaseResponse response, Action<PurchaseResponse>? callback)
    {
        // The callback waits for the refresh, so a caller that reads the offers in it sees them
        // after the claim.
        if (response.IsSuccess) await RefreshAfterClaim(offerPack);
        callback?.Invoke(response);
    }

    async Task RefreshAfterClaim(OfferPack offerPack)
    {
        // Renewing the task first means that cached offers carry its new state even if the offer
        // request that follows gets no response.
        await offerPackManager.RefreshOfferTask(offerPack);
        await offerPackManager.HandleOfferClaimSuccess(PlayerId, GameId, offerPack);
    }

    /// <summary>Shows an ad instead of charging the player, then claims the reward.</summary>
    void ClaimAdOffer(OfferPack offerPack, Action<PurchaseResponse>? callback, UIInteractionData? via)
    {
        string taskId = crateConfigData?.AdCrateTaskId ?? "";
        // The task is found by its id. The type has no effect.
        if (Tasks.GetTaskForTaskId(taskId, TaskType.Piggybank, shouldRefresh: true)?.IsExpired() == true)
        {
            // Only a known, expired task ends here. For an unknown one the comparison is null ==
            // true, which is false, so the ad goes ahead.
            callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable));
            return;
        }
        via ??= new UIInteractionData(uiName: kShopScreen, eventLocation: kShopScreen, uiAction: "Click");
        // Set by OnAdEnded and read by OnAdRewarded, to tell a skipped ad from other failures.
        bool wasSkipped = false;
        var adRequest = new WatchAdRequestArgs
        {
            placementId = kAdPlacement,
            purpose = kAdPlacement,
            uiName = via.uiName,
            uiLocation = via.uiLocation,
            callback = OnAdEnded,
        };
        Tasks.ProcessPlayerTask(taskId, PlayerTaskHandlerType.AdSpeedup, new AdTaskHandlerData(adRequest),
            (isSuccess, rewards, task) => OnAdRewarded(isSuccess, rewards, task).Forget());

        // Called before the result of the task is reported.
        void OnAdEnded(AdWatchResponse ad)
        {
            wasSkipped = ad.adStatus == AdStatus.SKIPPED;
        }

        async Task OnAdRewarded(bool isSuccess, List<Reward>? rewards, PlayerTask? task)
        {
            // Success alone isn't enough: a missing or incomplete task also counts as a failure.
            if (!isSuccess || task is not { IsComplete: true })
            {
                var reason = wasSkipped ? VLPurchaseFailureReason.UserCancelled : VLPurchaseFailureReason.PurchasingUnavailable;
                callback?.Invoke(PurchaseResponse.Failed(reason));
                return;
            }
            // This is the ad's task, looked up by the config's id; RefreshAfterClaim renews those
            // of the offers.
            await Tasks.FetchTask(taskId);
            await RefreshAfterClaim(offerPack);
            var claimed = new ClaimResponse(ErrorCode.Success, message: "", token: "")
            {
                Rewards = rewards,
                DisplayRewards = rewards,
                PlayerGame = VLSDKManager.CurrentPlayerGame,
            };
            callback?.Invoke(new(PurchaseStatus.Success, VLPurchaseFailureReason.None, offerPack.Id, claimed));
        }
    }

    /// <summary>Whether the offer can be paid for. If it costs real money, the pretend store must have its product.</summary>
    static bool HasPrice(OfferPack pack) => !pack.IsInAppPurchase || pack.HasOfferIAPProduct(pack.DefaultCurrencyType);
}
