using Api;

namespace Client;

/// <summary>Base class for the player's crate slots. Starts to unlock crates, opens them, and knows the ways to shorten the wait.</summary>
public abstract class CrateSlotService(PlayerCrateService crateService, CrateDataService configService, AnalyticsLogger analyticsLogger) : ISpeedUpInfoService
{
    readonly AdSpeedUpService adSpeedUpService = new(VLSDKManager.Instance.TaskManager);
    GameCurrencySpeedUpService? gemSpeedUpService;

    /// <summary>Called each time that <see cref="PlayerCrateSlots"/> is set, even if no slot has changed.</summary>
    public Action? Changed { get; set; }

    public IReadOnlyList<IBattleCaseSlot> PlayerCrateSlots { get; private set; } = [];
    public int AdsCompleted => adSpeedUpService.Progress;
    public int GetSpeedUpValueInSeconds => adSpeedUpService.GetSpeedUpValueInSeconds();

    protected PlayerCrateService Crates => crateService;
    protected CrateDataService Definitions => configService;

    public abstract Task<CrateFetchResponse<IReadOnlyList<IBattleCaseSlot>>> FetchCaseSlots();

    public virtual void Dispose() => Changed = null;

    /// <summary>Price in gems for skipping a wait of so many seconds; -1 if unknown.</summary>
    public int GetGemCostToUnlock(long duration) => gemSpeedUpService?.GetSpeedUpCost(duration) ?? -1;

    /// <summary>Number of ads that can shorten the wait for a crate; -1 if unknown.</summary>
    public int GetMaxAdAllowed(long duration) => adSpeedUpService.GetSpeedUpCost(duration);

    public ISpeedUpService? GetSpeedUpService(SpeedupType speedupType) => speedupType == SpeedupType.Ad ? adSpeedUpService : gemSpeedUpService;

    /// <summary>Updates the crate slots, and fetches the numbers of watched and allowed ads if they aren't known yet.</summary>
    public async Task SyncGameEndCrates()
    {
        InitSpeedUpServices();
        if (await FetchCaseSlots() is not { IsSuccess: true, Response: { } crates }) return;
        CacheGameEndCrates(crates);
        if (!adSpeedUpService.IsInitialized) await adSpeedUpService.RefreshService(configService.SpeedupTaskId);
    }

    public void CacheGameEndCrates(IReadOnlyList<IBattleCaseSlot> crates)
    {
        PlayerCrateSlots = crates;
        Changed?.Invoke();
    }

    public async Task<VLAPIResponse<IEnumerable<Reward>>> ClaimCrateSlotReward(string crateId, int slotIndex)
    {
        var before = new WalletBefore();
        var response = await crateService.ClaimGameEndCrate(VLConstants.ClientGameId, VLSDKManager.PlayerId, crateId, slotIndex);
        if (response.Status == ErrorCode.UnknownError)
        {
            // The server may have opened the crate although its response was lost.
            var contents = await FindOpened(slotIndex, before);
            if (contents.Count > 0) response = new(ErrorCode.Success, message: "", contents);
        }
        if (!response.IsSuccess) return response;
        if (configService.GetCrate(crateId) is { } crate) analyticsLogger.LogConversionTransaction(crate, response.Response, inputQty: 1);
        SyncGameEndCrates().Forget();
        return response;
    }

    /// <summary>Returns the currencies and hero tokens from a crate that was opened although the response was lost. Otherwise the list is empty.</summary>
    async Task<List<Reward>> FindOpened(int slotIndex, WalletBefore before)
    {
        // Fetching the player's data also updates the wallet, in which the gains are found.
        var record = await VLSDKManager.Instance.SDK.Records.GetPlayerGame(VLSDKManager.PlayerId, VLConstants.ClientGameId);
        if (!record.IsSuccess) return [];
        if (await FetchCaseSlots() is not { IsSuccess: true, Response: { } slots }) return [];
        bool wasOpened = slots.ElementAtOrDefault(slotIndex) is { CanClaim: false };
        return wasOpened ? before.GetGains() : [];
    }

    public async Task<bool> StartUnlock(IBattleCaseSlot slot, Dictionary<string, object?>? trackingData)
    {
        if (!slot.CanUnlock) return false;
        var response = await crateService.UnlockCrateSlot(VLConstants.ClientGameId, VLSDKManager.PlayerId, slot.ItemId, slot.SlotIndex);
        if (!response.IsSuccess)
        {
            // The unlocking may have started although the response was lost, now or in an earlier attempt. Fetching the player's data updates the slot.
            await VLSDKManager.Instance.SDK.Records.GetPlayerGame(VLSDKManager.PlayerId, VLConstants.ClientGameId);
            if (slot is { IsUnlockInProgress: false, CanClaim: false }) return false;
        }
        SyncGameEndCrates().Forget();
        analyticsLogger.LogCrateUnlock(slot.Data, trackingData);
        // Watched ads are counted separately for each crate.
        await adSpeedUpService.RefreshService(configService.SpeedupTaskId);
        return true;
    }

    public void RefreshAdCounter()
    {
        adSpeedUpService.ResetService();
        adSpeedUpService.RefreshService(configService.SpeedupTaskId).Forget();
    }

    /// <summary>The slots that received a crate at the end of the match.</summary>
    public List<IBattleCaseSlot> GetCrateSlotRewardInfo(GameEndResponse gameEndResponse)
    {
        if (gameEndResponse is not { IsSuccess: true, rewards: { } rewards }) return [];
        var slots = from reward in rewards
                    where !reward.IsCurrencyType() && configService.GetCrate(reward.ItemId) != null
                    let index = SlotIndexOf(reward)
                    where index >= 0 && index < PlayerCrateSlots.Count
                    select PlayerCrateSlots[index];
        return [.. slots];
    }

    void InitSpeedUpServices()
    {
        if (gemSpeedUpService is null && GameElementManager.GetGameElementById(configService.SpeedupItemId) is { } element)
            gemSpeedUpService = new GameCurrencySpeedUpService(element);
    }

    /// <summary>Index of the slot that received the crate; -1 if the reward names none.</summary>
    static int SlotIndexOf(Reward reward)
    {
        object? index = reward.GetCustomData()?.GetValueOrDefault(PlayerCrateService.kSlot);
        return int.TryParse($"{index}", out int number) ? number : -1;
    }
}
