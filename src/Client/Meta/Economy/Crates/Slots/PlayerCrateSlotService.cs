namespace Client;

/// <summary>Reads the crate slots from the server's list of crates, and sets the timer for the renewal of that list.</summary>
/// <remarks>Unused: the game uses <see cref="BattleCaseSlotService"/>.</remarks>
public sealed class PlayerCrateSlotService(PlayerCrateService service,
    CrateDataService configService, AnalyticsLogger analyticsLogger, CrateResetService resetService)
    : CrateSlotService(service, configService, analyticsLogger)
{
    public override async Task<CrateFetchResponse<IReadOnlyList<IBattleCaseSlot>>> FetchCaseSlots()
    {
        var list = await Crates.GetPlayerCrates(VLSDKManager.PlayerId, VLConstants.ClientGameId);
        if (list is not { IsSuccess: true, Response: { } crates }) return new(list.ResponseStatus);
        // Once the last crate is claimed, the player may want a reset, so the task for resets is fetched.
        if (crates.ElementAtOrDefault(list.NumSlots - 1) is { IsClaimed: true }) await resetService.FetchResetTimerPurchaseTask(refresh: true);
        resetService.SetupResetTimer(list.ExpiryTime);
        return new(list.ResponseStatus, [.. crates.Select((crate, index) => new PlayerCrateSlot(crate, Definitions.GetCrate(crate.ItemId), index))])
        {
            ExpiryTime = list.ExpiryTime,
            NumSlots = list.NumSlots,
        };
    }
}
