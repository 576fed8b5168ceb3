/*
 * Keeps a list of slots in step with the crates in the current player record: SyncGameEndCrates
 * runs once at construction and again after each fetched record, then raises Changed. Claims and
 * unlocks go to the crate service, while speed-ups and keys are bought through the purchase
 * manager. None of these calls edits the row itself; it changes at the next sync.
 */
using Api;

namespace Client;

/// <summary>The player's row of crates: follows his record, begins to unlock, opens, and shortens the wait.</summary>
public sealed class BattleCaseSlotService
{
    const string kGem = "gem", kSlot = "slotIndex", kOwnThings = "custom";

    readonly PlayerCrateService crateService;
    readonly Func<CrateConfigData> config;
    readonly List<BattleCaseSlot> playerCrateSlots = [];

    public BattleCaseSlotService(PlayerCrateService service, Func<CrateConfigData> config)
    {
        (crateService, this.config) = (service, config);
        GameActionManager.SDKActions.OnPlayerGameFetched += _ => SyncGameEndCrates();
        // Picks up a record that was already there before the subscription.
        SyncGameEndCrates();
    }

    /// <summary>The row changed.</summary>
    public event Action? Changed;

    public IReadOnlyList<IBattleCaseSlot> PlayerCrateSlots => playerCrateSlots;

    public void SyncGameEndCrates()
    {
        // Without a record or a row in it, the present slots stay and Changed isn't raised.
        if (VLSDKManager.CurrentPlayerGame?.BattleCases is not { } row) return;
        int place = 0;
        foreach (var item in row)
        {
            // Slots are reused by position, so references to them stay valid and each can remove
            // its own old timer.
            if (place == playerCrateSlots.Count) playerCrateSlots.Add(new BattleCaseSlot(place, GetGemCostToUnlock));
            playerCrateSlots[place++].UpdateSlot(item, config().GetCrate(item.ItemId));
        }
        // By now place equals the row's length: with four slots and a row of three, one slot is
        // removed at index 3.
        playerCrateSlots.RemoveRange(place, playerCrateSlots.Count - place);
        Changed?.Invoke();
    }

    public Task<VLAPIResponse<IEnumerable<Reward>>> ClaimCrateSlotReward(string crateId, int slotIndex) =>
        crateService.ClaimGameEndCrate(VLConstants.ClientGameId, VLSDKManager.PlayerId, crateId, slotIndex);

    /// <summary>
    /// A slot that can't be unlocked gives false without sending a request.
    /// </summary>
    public async Task<bool> StartUnlock(IBattleCaseSlot slot) =>
        slot.CanUnlock && (await crateService.UnlockCrateSlot(VLConstants.ClientGameId, VLSDKManager.PlayerId, slot.ItemId, slot.SlotIndex)).IsSuccess;

    /// <summary>
    /// Rounds the proportional price up: at price 2 for a Value of 60, a duration of 90 costs 3,
    /// and 91 (3.03) costs 4. The result is -1 if the speed-up isn't found or its Value isn't
    /// positive.
    /// </summary>
    public int GetGemCostToUnlock(long duration) =>
        GameElementManager.GetGameElementById(config().SpeedUpItemId) is { Value: > 0 } speedUp ? (int)Math.Ceiling(duration * speedUp.DefaultPrice / speedUp.Value) : -1;

    public void PurchaseSpeedUp(IBattleCaseSlot slot, Action<ClaimResponse> callback) =>
        Buy(slot, config().SpeedUpItemId, kGem, $"{slot.SpeedUpCostInGems}", callback);

    public void PurchaseCrateKey(IBattleCaseSlot slot, Action<ClaimResponse> callback) =>
        Buy(slot, slot.Data?.CrateKeyId ?? "", kOwnThings, $"{KeysFor(slot)}", callback);

    /// <summary>How many keys this crate wants.</summary>
    public static int KeysFor(IBattleCaseSlot slot) =>
        (int)(slot.Data?.ItemElement?.Currencies.Find(price => price.Type == slot.Data.CrateKeyId)?.Value ?? 0);

    /// <summary>
    /// The item bought is a speed-up or a key, so the slot index travels along to tell which crate
    /// it is for.
    /// </summary>
    static void Buy(IBattleCaseSlot slot, string item, string currency, string cost, Action<ClaimResponse> callback) =>
        VLPurchaseRequestManager.Instance.MakePurchaseInGameCurrency(VLSDKManager.PlayerId, VLConstants.ClientGameId, item, "", 1, currency, cost, callback, "",
            new Dictionary<string, object?> { [kSlot] = slot.SlotIndex });
}
