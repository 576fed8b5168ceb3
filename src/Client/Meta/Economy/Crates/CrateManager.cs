using Api;
using static Client.Rarity;

namespace Client;

/// <summary>Entry point for everything around crates: slots, purchases, video ads and resets of the shop's daily crate.</summary>
public sealed class CrateManager : IDisposable
{
    public const string FREE_CRATE_AD_PLACEMENTID = "free_crate", ADSPEEDUP_PLACEMENTID = "cspd";

    /// <summary>Rarities of the crates to suggest for a hero, by the hero's rarity.</summary>
    static readonly Dictionary<string, string[]> sSuggestedRarities = new()
    {
        [Free] = [Common, Rare],
        [Common] = [Rare],
        [Rare] = [Rare, Epic],
        [Iconic] = [Iconic, Rare],
        [Epic] = [Epic, Legendary],
        [Legendary] = [Legendary],
    };

    readonly IHeroService? heroSystemManager;
    readonly AnalyticsLogger analyticsLogger = new();
    readonly CrateDataService dataService = new();
    readonly CrateResetService resetService = new();
    readonly AdCrateService adCrateService;
    CrateSlotService playerCrateService = null!;
    CratePurchaseService purchaseService = null!;

    public CrateManager(PlayerCrateService service, IHeroService? heroSystemManager)
    {
        this.heroSystemManager = heroSystemManager;
        adCrateService = new AdCrateService(analyticsLogger, dataService);
        Use(new BattleCaseSlotService(service, dataService, analyticsLogger));
    }

    /// <summary>Raised when the crate slots have been read again, for example after a crate has arrived or been opened.</summary>
    public event Action? SlotsChanged;

    /// <summary>True while a request to start unlocking a crate is in progress.</summary>
    public bool IsUnlockInProgress { get; private set; }

    public void Init()
    {
        RefreshConfigs();
        SyncCrateSlots();
    }

    /// <summary>Switches from the crate slots in the player's data to the server's list of crates.</summary>
    /// <remarks>Unused: the game keeps to the slots in the player's data.</remarks>
    public void InitPlayerCrateFetchService(PlayerCrateService service)
    {
        Dispose();
        Use(new PlayerCrateSlotService(service, dataService, analyticsLogger, resetService));
    }

    /// <summary>Stops updating the crate slots.</summary>
    public void Dispose() => playerCrateService.Dispose();

    public void RefreshConfigs() => dataService.RefreshConfigs();
    public CrateData[] GetStoreCratesToDisplay() => dataService.GetCratesToDisplay();
    public CrateData? GetCrate(string? id) => dataService.GetCrate(id);

    /// <summary>The most expensive crate that the amount of gems can buy, or the cheapest one if it can't buy any.</summary>
    /// <param name="rarity">Rarity of the hero for whom the crate should be suitable; null for any crate.</param>
    public CrateData? GetCrateForRequiredAmount(int amountRequired, string? rarity)
    {
        var rarities = sSuggestedRarities.GetValueOrDefault(rarity ?? "");
        var crates = GetStoreCratesToDisplay()
            .Where(crate => crate.DefaultCurrencyType == GameElementCurrencyType.Gem)
            .Where(crate => rarities is null || rarities.Contains(crate.Rarity))
            // The player's discount is the same for all crates, so it doesn't change their order.
            .OrderByDescending(crate => crate.CurrentPrice)
            .ToList();
        return crates.Find(crate => crate.DiscountedPrice <= amountRequired) ?? crates.LastOrDefault();
    }

    public Task<CrateFetchResponse<IReadOnlyList<IBattleCaseSlot>>> FetchCrateSlots() => playerCrateService.FetchCaseSlots();
    public void SyncCrateSlots() => playerCrateService.SyncGameEndCrates().Forget();
    public IReadOnlyList<IBattleCaseSlot> GetCachedCrateSlots() => playerCrateService.PlayerCrateSlots;
    public IEnumerable<IBattleCaseSlot> GetCrateSlotsInProgress() => GetCachedCrateSlots().Where(slot => slot.IsUnlockInProgress);

    /// <summary>The first crate that is unlocking or can be opened.</summary>
    public IBattleCaseSlot? GetCrateSlotToTrack() => GetCachedCrateSlots().FirstOrDefault(slot => slot.CanClaim || slot.TimeRemaining > 0);

    /// <summary>The last of the crates that the player could start to unlock; null while another one is unlocking or can be opened.</summary>
    public IBattleCaseSlot? GetCrateSlotToUnlock() => GetCrateSlotToTrack() != null ? null : GetCachedCrateSlots().LastOrDefault(slot => slot.Data != null);

    public bool IsCrateSlotsFull() => GetCachedCrateSlots().All(slot => slot.ItemId.Length > 0);
    public List<IBattleCaseSlot> GetCrateSlotRewardInfo(GameEndResponse gameEndResponse) => playerCrateService.GetCrateSlotRewardInfo(gameEndResponse);
    public Task<VLAPIResponse<IEnumerable<Reward>>> ClaimPlayerCrate(string crateId, int slotIndex) =>
        playerCrateService.ClaimCrateSlotReward(crateId, slotIndex);

    /// <summary>Starts to unlock a crate. Returns false if that fails, or if another request is in progress.</summary>
    public async Task<bool> UnlockCrateSlot(IBattleCaseSlot slot, Dictionary<string, object?>? trackingData)
    {
        if (IsUnlockInProgress) return false;
        IsUnlockInProgress = true;
        try
        {
            return await playerCrateService.StartUnlock(slot, trackingData);
        }
        finally
        {
            IsUnlockInProgress = false;
        }
    }

    public void PurchaseCrate(CrateData? crateData, string currencyTypeUsed, Action<PurchaseResponse>? callback, string via = "")
    {
        purchaseService.PurchaseCrate(crateData, currencyTypeUsed, OnPurchased, via);

        void OnPurchased(PurchaseResponse response)
        {
            heroSystemManager?.CurrentHeroInventory?.Refresh();
            callback?.Invoke(response);
        }
    }

    public void PurchaseCrateKey(IBattleCaseSlot slot, Action<PurchaseResponse>? callback,
        Dictionary<string, object?>? data = null, UIInteractionData? via = null) =>
        purchaseService.PurchaseCrateKey(slot, callback, data, via);

    public void PurchaseSpeedUp(IBattleCaseSlot slot, SpeedupType speedupType,
        OnBattleCaseSpeedupPurchaseEvent callback, Dictionary<string, object?>? data = null) =>
        purchaseService.PurchaseSpeedUp(slot, speedupType, callback, data);

    public void PurchaseCrateResetTimer(string currencyTypeUsed, Action<PurchaseResponse> callback, string via = "") =>
        purchaseService.PurchaseCrateTimerReset(currencyTypeUsed, response => OnCrateResetTimerPurchase(response, callback).Forget(), via);

    public int GetOwnedCrateKeys(CrateData? crateData) => purchaseService.GetOwnedCrateKeys(crateData);

    /// <summary>Unused. The game's keys aren't stored as "ck", but under the id of their item.</summary>
    public int GetOwnedCrateKeys() => purchaseService.GetOwnedCrateKeys("ck");
    public bool HasFreeReset() => purchaseService.HasFreeReset();
    public GameElement? GetCrateResetTimerPurchaseElement() => purchaseService.GetCrateTimerResetElement();
    public GameTimer? GetCrateResetTimer() => resetService.GetCrateResetTimer();
    public bool IsCrateTimerReset() => resetService.IsCrateTimerReset();
    public Task<PlayerTask?> FetchResetTimerPurchaseTask() => resetService.FetchResetTimerPurchaseTask(refresh: true);
    public bool CanShowResetTimerPurchaseOption() => resetService.GetResetTimerPurchaseTask() is { } task && task.Progress < task.Target;

    public void ClaimAdCrate(string uiName, string uiLocation, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback) =>
        adCrateService.ClaimAdCrate(uiName, uiLocation, crateData, callback);

    public bool CanClaimCrate(string crateId) => adCrateService.CanClaimCrate(crateId);
    public async Task<PlayerTask?> GetCrateTask(string crateId) => (await adCrateService.FetchCrateTask(crateId)).Response;

    void Use(CrateSlotService slots)
    {
        playerCrateService = slots;
        purchaseService = new CratePurchaseService(analyticsLogger, slots);
        slots.Changed = () => SlotsChanged?.Invoke();
    }

    async Task OnCrateResetTimerPurchase(PurchaseResponse response, Action<PurchaseResponse> callback)
    {
        if (response.IsSuccess) await resetService.FetchResetTimerPurchaseTask(refresh: true);
        callback(response);
    }
}
