using Api;
using Client;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Fetches prize wheels and claims spins, for free or for watching an ad.</summary>
public sealed class SpinnerManager
{
    const string kAdUiName = "Daily Spin", kAdPurpose = "rent", kAdSuffix = "_WATCHAD", kConversion = "Conversion";

    readonly SpinnerDataTracker spinnerDataTracker = new();

    public SpinnerManager() => MissionStatListener.Instance.RegisterTracker(spinnerDataTracker);

    /// <summary>Fetches a wheel. The callback receives null after a failure.</summary>
    public void GetSpinner(SpinnerType spinnerType, Action<ISpinner?>? callback) =>
        VLSDKManager.Instance.GetSpinnerRewards(spinnerType, SpinnerSubType.Getresult, response =>
        {
            var spinner = response is { IsSuccess: true, Response: { } wheel } ? new Spinner(wheel) : null;
            callback?.Invoke(spinner);
        });

    /// <summary>Claims a spin. Once the free spins are used up, the player may have to watch an ad first.</summary>
    public void ClaimSpinnerRewards(ISpinner spinner, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback, string location)
    {
        var status = spinner.CurrentSpinStatus;
        if (HasSpins(status.GetFreeSpinInfo()))
        {
            ClaimRewards(spinner, callback, isClaimedViaAds: false);
            return;
        }
        if (!HasSpins(status.GetAdSpinInfo()) || spinner.GetRewardsToClaim().Count == 0)
        {
            OnClaimWithAdFailed(spinner, callback);
            return;
        }
        // If the response to an earlier claim was lost, the player has already watched the ad.
        bool mustWatchAd = AdManager.GetInstance().IsAdsEnabled && !spinner.HasWatchedClip;
        if (mustWatchAd) ClaimSpinnerRewardWithAd(spinner, kAdUiName, location, callback);
        else ClaimRewards(spinner, callback, isClaimedViaAds: true);
    }

    public void ClaimSpinnerRewardWithAd(ISpinner spinner, string uiName, string uiLocation, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback) =>
        AdManager.GetInstance().ShowAd(AdFormatType.Video, new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.DailyAdSpin,
            // The next two have no effect here. They are for rewards that the server holds for an ad, and a spin is claimed separately.
            escrowPlacementId = AdPlacementIds.DailyAdSpin,
            purpose = kAdPurpose,
            uiName = uiName,
            uiLocation = uiLocation,
        }, status => ClaimAdReward(status, spinner, callback));

    /// <summary>Asks the backend what the player got instead of an item that they already owned. Gives them nothing new.</summary>
    public void ConvertReward(SpinnerType spinnerType, string itemId, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback) =>
        VLSDKManager.Instance.ConvertReward(spinnerType, itemId, response =>
        {
            if (response.IsSuccess) LogRewardConversion(new() { ItemId = itemId, Quantity = 1 }, response.Response?.rewards);
            callback?.Invoke(response);
        });

    /// <summary>Called when the ad for a spin has ended. Claims the spin if the ad was watched. If the response is lost, the next try needs no ad.</summary>
    void ClaimAdReward(AdStatus adStatus, ISpinner spinner, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback)
    {
        spinner.HasWatchedClip = adStatus == AdStatus.SUCCESS;
        if (spinner.HasWatchedClip) ClaimRewards(spinner, callback, isClaimedViaAds: true);
        else if (adStatus == AdStatus.SKIPPED) OnClaimWithAdFailed(spinner, callback, message: "");
        else OnClaimWithAdFailed(spinner, callback);
    }

    void ClaimRewards(ISpinner spinner, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback, bool isClaimedViaAds)
    {
        var won = spinner.GetRewardsToClaim();
        VLSDKManager.Instance.ClaimSpinnerRewards(spinner.SpinnerType, won, response =>
        {
            if (response is { IsSuccess: true, Response: { } reply })
            {
                spinner.HasWatchedClip = false;
                spinner.UpdateSpinStatus(reply.spinInfo);
                if (isClaimedViaAds) spinnerDataTracker.TrackAdSpin();
                else spinnerDataTracker.TrackFreeSpin();
                LogRewardClaimTransaction(spinner, won, isClaimedViaAds);
            }
            callback?.Invoke(response);
        });
    }

    /// <param name="message">Empty if the player closed the ad, which needs no explanation.</param>
    static void OnClaimWithAdFailed(ISpinner spinner, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback, string? message = null) =>
        callback?.Invoke(new(ErrorCode.UnknownError, message ?? ErrorMessages.GENERIC_ERROR_MESSAGE, new ClaimSpinnerRewardReply(spinner.SpinnerType)));

    static bool HasSpins(SpinStatus? spins) => spins != null && spins.Used < spins.Total;

    static void LogRewardClaimTransaction(ISpinner spinner, IEnumerable<Reward> rewards, bool isAdSpin)
    {
        var name = spinner.SpinnerType.ToString().ToUpperInvariant() + (isAdSpin ? kAdSuffix : "");
        var spin = TransactionItem.GetTransactionItem(name.ToLowerInvariant(), type: name.ToLowerInvariant(), amount: 1);
        Log(name, spent: [spin], received: ToItems(rewards));
    }

    static void LogRewardConversion(Reward converted, IEnumerable<Reward>? rewards) =>
        Log(kConversion, spent: ToItems([converted]), received: ToItems(rewards));

    static List<TransactionItem> ToItems(IEnumerable<Reward>? rewards) => RewardItems.From(rewards, GameAnalyticsEventTracker.kInGame) ?? [];

    static void Log(string name, List<TransactionItem> spent, List<TransactionItem> received) =>
        GameAnalyticsEventTracker.Instance.LogTransaction(new TransactionArgs
        {
            transactionName = name,
            transactionType = GameAnalyticsEventTracker.kInGame,
            SpentProds = spent,
            RecvdProds = received,
        });
}
