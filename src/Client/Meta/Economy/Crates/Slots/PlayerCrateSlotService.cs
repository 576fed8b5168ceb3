namespace Client;

/// <summary>Reads the row of crates from the server's list of them, which is renewed by the clock or by a reset.</summary>
public sealed class PlayerCrateSlotService(PlayerCrateService service,
    CrateDataService configService, AnalyticsLogger analyticsLogger, CrateResetService resetService)
    : CrateSlotService(service, configService, analyticsLogger)
{
    public override async Task<CrateFetchResponse<IReadOnlyList<IBattleCaseSlot>>> FetchCaseSlots()
    {
        var list = await Crates.GetPlayerCrates(VLSDKManager.PlayerId, VLConstants.ClientGameId);
        if (list is not { IsSuccess: true, Response: { } crates }) return new(list.ResponseStatus);
        // with the last crate of the day taken, a reset is what the player will ask for next
        if (crates.ElementAtOrDefault(list.NumSlots - 1) is { IsClaimed: true }) await resetService.FetchResetTimerPurchaseTask(refresh: true);
        resetService.SetupResetTimer(list.ExpiryTime);
        return new(list.ResponseStatus, [.. crates.Select((crate, place) => new PlayerCrateSlot(crate, Definitions.GetCrate(crate.ItemId), place))])
        {
            ExpiryTime = list.ExpiryTime,
            NumSlots = list.NumSlots,
        };
    }
}
