using Api;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>Handles the purchases around crates: a crate, a shorter wait or none, and a reset that makes the shop's daily crate available again.</summary>
public sealed class CratePurchaseService(AnalyticsLogger analyticsLogger, CrateSlotService crateSlotService)
{
    const string resetTimerElemId = "IGB-RS", freeResetTimerElemId = "IGB-RSF", kResetTicket = "IGB-RCT";

    static PurchaseManager Purchases => PurchaseManager.Instance;

    /// <summary>Number of keys that open the crate; 0 if keys can't open it.</summary>
    public static int KeysFor(CrateData? crateData) => (int)Math.Ceiling(crateData?.GetDiscountedPrice(crateData.CrateKeyId) ?? 0);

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
        // The empty context makes each reset a new order. Without a context, a reset after one that got no response would count as the same order.
        Purchases.Purchase(request with { callback = callback, via = new UIInteractionData { eventLocation = via, uiAction = "Click" }, context = [] });
    }

    public void PurchaseSpeedUp(IBattleCaseSlot slot, SpeedupType speedupType, OnBattleCaseSpeedupPurchaseEvent callback, Dictionary<string, object?>? data)
    {
        var service = crateSlotService.GetSpeedUpService(speedupType);
        bool isAd = speedupType == SpeedupType.Ad;
        bool canWatchAd = slot.IsUnlockInProgress && service?.CanPurchase == true;
        if (service is null || slot.Data is not { } crate || (isAd && !canWatchAd))
        {
            callback(slot, new SpeedUpResult(isSuccess: false, VLPurchaseFailureReason.PurchasingUnavailable));
            return;
        }
        data = WithSlotIndex(slot, data);
        if (isAd) WatchAd(slot, crate, service, callback, data);
        else SkipWait(slot, crate, service, callback, data);
    }

    /// <summary>Shortens the wait for a crate by a video ad.</summary>
    void WatchAd(IBattleCaseSlot slot, CrateData crate, ISpeedUpService service, OnBattleCaseSpeedupPurchaseEvent callback, Dictionary<string, object?> data)
    {
        // An ad costs nothing. In place of a price, the service returns the number of ads allowed for a crate, which is only logged.
        int allowedAds = service.GetSpeedUpCost(slot.TimeRemaining);
        data[AdSpeedUpService.kRequest] = new WatchAdRequestArgs
        {
            placementId = CrateManager.ADSPEEDUP_PLACEMENTID,
            escrowPlacementId = $"{CrateManager.ADSPEEDUP_PLACEMENTID}#{slot.SlotIndex}",
            purpose = "speed_up",
        };
        // Shows a single ad, whatever the amount.
        service.PurchaseSpeedUp(amountToSpend: allowedAds, OnWatched, data);

        void OnWatched(SpeedUpResult result)
        {
            if (result.isSuccess) analyticsLogger.LogCrateSpeedup(crate, SpeedupType.Ad, allowedAds, service.ItemId);
            callback(slot, result);
        }
    }

    /// <summary>Ends the wait for a crate, for gems or free of charge. The caller can then open the crate.</summary>
    void SkipWait(IBattleCaseSlot slot, CrateData crate, ISpeedUpService service, OnBattleCaseSpeedupPurchaseEvent callback, Dictionary<string, object?> data)
    {
        long timeLeft = slot.IsUnlockInProgress ? slot.TimeRemaining : slot.Duration;
        int gems = slot.OpensForFree ? 0 : service.GetSpeedUpCost(timeLeft);
        service.PurchaseSpeedUp(gems, OnSkipped, data);

        void OnSkipped(SpeedUpResult result)
        {
            callback(slot, result);
            if (!result.isSuccess) return;
            analyticsLogger.LogCrateSkip(timeLeft, crate, result.rewardsToClaim, gems, Gem, trackingData: null);
            // The ads watched for this crate don't count for the next one.
            crateSlotService.RefreshAdCounter();
        }
    }

    /// <summary>Uses the player's keys to end the wait for a crate, which the caller can then open. Despite its name, the method buys no keys.</summary>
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
