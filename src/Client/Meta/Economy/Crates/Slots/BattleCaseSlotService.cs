using Api;

namespace Client;

/// <summary>Reads the row of crates from the player's record, whenever that changes. Its slots stay the same objects.</summary>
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

    /// <summary>The clock is free again, but only a new record says that the next crate may be started.</summary>
    static void OnSlotReady(IBattleCaseSlot slot) => VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);

    bool ReadRecord()
    {
        if (VLSDKManager.CurrentPlayerGame?.BattleCases is not { } row) return false;
        int place = 0;
        foreach (var item in row)
        {
            if (place == mSlots.Count) mSlots.Add(new BattleCaseSlot(place, this));
            mSlots[place++].UpdateSlot(item, Definitions.GetCrate(item.ItemId));
        }
        mSlots.RemoveRange(place, mSlots.Count - place);
        return true;
    }
}
