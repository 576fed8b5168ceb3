using Api;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>
/// Handles the purchases around crates: a crate, a shorter wait, opening with keys, and a reset that makes the shop's daily crate available again.
/// </summary>
public sealed class CratePurchaseService(AnalyticsLogger analyticsLogger, CrateSlotService crateSlotService)
{
    const string resetTimerElemId = "IGB-RS", freeResetTimerElemId = "IGB-RSF", kResetTicket = "IGB-RCT";

    static PurchaseManager Purchases => PurchaseManager.Instance;

    /// <summary>Number of keys that open the crate; 0 if keys can't open it.</summary>
    public static int KeysFor(CrateData? crateData) => (int)Math.Ceiling(crateData?.GetCurrentPrice(crateData.CrateKeyId) ?? 0);

    public int GetOwnedCrateKeys(CrateData? crateData) => crateData is null ? 0 : GetOwnedCrateKeys(crateData.CrateKeyId);
    public int GetOwnedCrateKeys(string keyId) => Purchases.GetWalletDetails(keyId);
    public bool HasFreeReset() => Purchases.GetWalletDetails(kResetTicket) > 0;
    public GameElement? GetCrateTimerResetElement() => GameElementManager.GetGameElementById(resetTimerElemId);

    public void PurchaseCrate(CrateData? crateData, string currencyTypeUsed, Action<PurchaseResponse>? callback, string via)
    {
        if (crateData is null)
        {
            RaiseFailResponse(callback);
            return;
        }
        Purchases.Purchase(new PurchaseRequestArgs { item = crateData, currencyTypeUsed = currencyTypeUsed, callback = OnBought }, via);

        void OnBought(PurchaseResponse response)
        {
            if (response is { IsSuccess: true, ItemResponse: { } opened })
            {
                // If the player already owned everything, the crate brought replacements.
                IEnumerable<Reward> contents = opened.Rewards is { Count: > 0 } rewards ? rewards : opened.DuplicateItems.Values;
                analyticsLogger.LogConversionTransaction(crateData, contents, inputQty: 1);
            }
            callback?.Invoke(response);
        }
    }

    public void PurchaseCrateTimerReset(string currencyTypeUsed, Action<PurchaseResponse>? callback, string via)
    {
        var request = HasFreeReset()
            ? new PurchaseRequestArgs { itemId = freeResetTimerElemId, itemName = "RESET_TIMER_FREE", currencyTypeUsed = CUSTOM }
            : new PurchaseRequestArgs { itemId = resetTimerElemId, itemName = "RESET_TIMER", currencyTypeUsed = currencyTypeUsed };
        // With a context, even an empty one, each attempt is an order of its own.
        Purchases.Purchase(request with { callback = callback, via = new UIInteractionData { eventLocation = via, uiAction = "Click" }, context = [] });
    }

    public void PurchaseSpeedUp(IBattleCaseSlot slot, SpeedupType speedupType, OnBattleCaseSpeedupPurchaseEvent callback, Dictionary<string, object?>? data)
    {
        bool isAd = speedupType == SpeedupType.Ad;
        var service = crateSlotService.GetSpeedUpService(speedupType);
        bool canWatchAd = slot.IsUnlockInProgress && service?.CanPurchase == true;
        if (service is null || slot.Data is not { } crate || (isAd && !canWatchAd))
        {
            callback(slot, new SpeedUpResult(isSuccess: false, VLPurchaseFailureReason.PurchasingUnavailable));
            return;
        }
        long timeLeft = slot.IsUnlockInProgress ? slot.TimeRemaining : slot.Duration;
        bool isFree = slot.IsFree && !isAd;
        // A price in gems. For an ad, it is the number of ads that are allowed for the crate.
        int amount = isFree ? 0 : service.GetSpeedUpCost(timeLeft);
        data = WithSlotIndex(slot, data);
        if (isAd)
            data[AdSpeedUpService.kRequest] = new WatchAdRequestArgs
            {
                placementId = CrateManager.ADSPEEDUP_PLACEMENTID,
                escrowPlacementId = $"{CrateManager.ADSPEEDUP_PLACEMENTID}#{slot.SlotIndex}",
                purpose = "speed_up",
            };
        service.PurchaseSpeedUp(amount, isAd ? OnAdWatched : OnWaitSkipped, data);

        void OnAdWatched(SpeedUpResult result)
        {
            if (result.isSuccess) analyticsLogger.LogCrateSpeedup(crate, speedupType, amount, service.ItemId);
            callback(slot, result);
        }

        void OnWaitSkipped(SpeedUpResult result)
        {
            callback(slot, result);
            if (!result.isSuccess) return;
            analyticsLogger.LogCrateSkip(timeLeft, crate, result.rewardsToClaim, amount, Gem, trackingData: null);
            // The ads watched for this crate don't count for the next one.
            crateSlotService.RefreshAdCounter();
        }
    }

    /// <summary>Opens a crate at once with keys that the player owns. Despite its name, it buys no keys.</summary>
    public void PurchaseCrateKey(IBattleCaseSlot slot, Action<PurchaseResponse>? callback, Dictionary<string, object?>? data, UIInteractionData? via)
    {
        int keys = KeysFor(slot.Data);
        if (slot.Data is not { } crate || keys < 1 || keys > GetOwnedCrateKeys(crate))
        {
            RaiseFailResponse(callback);
            return;
        }
        long timeLeft = slot.IsUnlockInProgress ? slot.TimeRemaining : slot.Duration;
        Purchases.Purchase(new PurchaseRequestArgs
        {
            itemId = crate.CrateKeyId,
            currencyTypeUsed = CUSTOM,
            via = via,
            context = WithSlotIndex(slot, data),
            callback = OnOpened,
        });

        void OnOpened(PurchaseResponse response)
        {
            if (response.IsSuccess)
            {
                crateSlotService.RefreshAdCounter();
                crateSlotService.SyncGameEndCrates().Forget();
                analyticsLogger.LogCrateSkip(timeLeft, crate, response.ItemResponse?.Rewards, keys, currencyTypeUsed: "ck", trackingData: null);
            }
            callback?.Invoke(response);
        }
    }

    static Dictionary<string, object?> WithSlotIndex(IBattleCaseSlot slot, Dictionary<string, object?>? data)
    {
        data ??= [];
        data[PlayerCrateService.kSlot] = slot.SlotIndex;
        return data;
    }

    static void RaiseFailResponse(Action<PurchaseResponse>? callback) =>
        callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable));
}
