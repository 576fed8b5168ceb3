using Api;

namespace Client;

/// <summary>All that the game does with crates goes through here.</summary>
public sealed class CrateManager
{
    readonly BattleCaseSlotService playerCrateService;
    CrateConfigData dataService = new();

    public CrateManager(PlayerCrateService service)
    {
        RefreshConfigs();
        playerCrateService = new BattleCaseSlotService(service, () => dataService);
    }

    /// <summary>Some crate came, began to unlock, is ready or was opened.</summary>
    public event Action? SlotsChanged { add => playerCrateService.Changed += value; remove => playerCrateService.Changed -= value; }

    public bool IsUnlockInProgress { get; private set; }

    public void RefreshConfigs() => dataService = ConfigFile.Read<CrateConfigData>(CrateConfigData.JSON_FILENAME);

    public CrateData[] GetStoreCratesToDisplay() => dataService.GetAllCratesToDisplay();
    public CrateData? GetCrate(string? id) => dataService.GetCrate(id);

    public IReadOnlyList<IBattleCaseSlot> GetCachedCrateSlots() => playerCrateService.PlayerCrateSlots;
    public IEnumerable<IBattleCaseSlot> GetCrateSlotsInProgress() => GetCachedCrateSlots().Where(slot => slot.IsUnlockInProgress);
    public void SyncCrateSlots() => playerCrateService.SyncGameEndCrates();

    /// <summary>The first crate that is ready or on its way there.</summary>
    public IBattleCaseSlot? GetCrateSlotToTrack() => GetCachedCrateSlots().FirstOrDefault(slot => slot.CanClaim || slot.TimeRemaining > 0);

    /// <summary>A crate that waits although nothing is being unlocked.</summary>
    public IBattleCaseSlot? GetCrateSlotToUnlock() =>
        GetCachedCrateSlots().Any(slot => slot.IsUnlockInProgress || slot.CanClaim) ? null : GetCachedCrateSlots().LastOrDefault(slot => slot.Data != null);

    public bool IsCrateSlotsFull() => GetCachedCrateSlots().All(slot => slot.ItemId.Length > 0);

    /// <summary>The slots into which the end of a match put something.</summary>
    public List<IBattleCaseSlot> GetCrateSlotRewardInfo(IEnumerable<Reward> rewards) =>
    [
        .. from reward in rewards
           where !reward.IsCurrencyType() && GetCrate(reward.ItemId) != null
           let place = PlaceOf(reward)
           where place >= 0 && place < GetCachedCrateSlots().Count
           select GetCachedCrateSlots()[place],
    ];

    public Task<VLAPIResponse<IEnumerable<Reward>>> ClaimPlayerCrate(string crateId, int slotIndex) => playerCrateService.ClaimCrateSlotReward(crateId, slotIndex);

    /// <summary>False also while another request runs.</summary>
    public async Task<bool> UnlockCrateSlot(IBattleCaseSlot slot)
    {
        if (IsUnlockInProgress) return false;
        IsUnlockInProgress = true;
        try
        {
            return await playerCrateService.StartUnlock(slot);
        }
        finally
        {
            IsUnlockInProgress = false;
        }
    }

    /// <summary>For gems the wait is over at once.</summary>
    public void PurchaseSpeedUp(IBattleCaseSlot slot, Action<ClaimResponse> callback) => playerCrateService.PurchaseSpeedUp(slot, callback);

    public void PurchaseCrateKey(IBattleCaseSlot slot, Action<ClaimResponse> callback) => playerCrateService.PurchaseCrateKey(slot, callback);

    public int GetOwnedCrateKeys(CrateData? crate) => crate == null ? 0 : VLSDKManager.CurrentPlayerGame?.GetWalletValue(crate.CrateKeyId) ?? 0;

    static int PlaceOf(Reward reward) =>
        reward.GetCustomData()?.GetValueOrDefault("slotIndex") is { } place && int.TryParse($"{place}", out int number) ? number : -1;
}
