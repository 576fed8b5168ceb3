using Api;

namespace Client;

/// <summary>Reads the crate slots from the player's data whenever that changes. The slot objects are reused.</summary>
public sealed class BattleCaseSlotService : CrateSlotService
{
    readonly List<BattleCaseSlot> mSlots = [];

    public BattleCaseSlotService(PlayerCrateService service, CrateDataService configService, AnalyticsLogger analyticsLogger)
        : base(service, configService, analyticsLogger)
    {
        GameActionManager.SDKActions.OnPlayerGameFetched += OnPlayerGameFetched;
        BattleCaseSlotEvents.OnBattleCaseSlotReady += OnSlotReady;
    }

    public override Task<CrateFetchResponse<IReadOnlyList<IBattleCaseSlot>>> FetchCaseSlots()
    {
        bool isKnown = ReadRecord();
        var status = new Status { Code = isKnown ? ErrorCode.Success : ErrorCode.UnknownError };
        return Task.FromResult(new CrateFetchResponse<IReadOnlyList<IBattleCaseSlot>>(status, mSlots)
        {
            // The list never expires.
            ExpiryTime = -1,
            NumSlots = isKnown ? mSlots.Count : MatchRules.Of<CrateRow>().Slots,
        });
    }

    public override void Dispose()
    {
        base.Dispose();
        GameActionManager.SDKActions.OnPlayerGameFetched -= OnPlayerGameFetched;
        BattleCaseSlotEvents.OnBattleCaseSlotReady -= OnSlotReady;
    }

    void OnPlayerGameFetched(VLPlayerGame record)
    {
        if (ReadRecord()) CacheGameEndCrates(mSlots);
    }

    /// <summary>Fetches the player's data, which says whether the next crate can be unlocked now.</summary>
    static void OnSlotReady(IBattleCaseSlot slot) => VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);

    /// <summary>Updates the slots from the player's data. Returns false if the data hasn't been fetched.</summary>
    bool ReadRecord()
    {
        if (VLSDKManager.CurrentPlayerGame?.BattleCases is not { } items) return false;
        int index = 0;
        foreach (var item in items)
        {
            if (index == mSlots.Count) mSlots.Add(new BattleCaseSlot(index, this));
            mSlots[index].UpdateSlot(item, Definitions.GetCrate(item.ItemId));
            index++;
        }
        mSlots.RemoveRange(index, mSlots.Count - index);
        return true;
    }
}
