using Api;
using Client;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Fetches prize wheels and has them turned: for nothing, or for a clip.</summary>
public sealed class SpinnerManager
{
    const string kClipName = "Daily Spin", kClipPurpose = "rent", kForClip = "_WATCHAD", kConversion = "Conversion";

    readonly SpinnerDataTracker spinnerDataTracker = new();

    public SpinnerManager() => MissionStatListener.Instance.RegisterTracker(spinnerDataTracker);

    /// <summary>The callback gets none when the backend did not answer.</summary>
    public void GetSpinner(SpinnerType spinnerType, Action<ISpinner?>? callback) =>
        VLSDKManager.Instance.GetSpinnerRewards(spinnerType, SpinnerSubType.Getresult, response =>
            callback?.Invoke(response is { IsSuccess: true, Response: { } wheel } ? new Spinner(wheel) : null));

    /// <summary>Free spins go first.</summary>
    public void ClaimSpinnerRewards(ISpinner spinner, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback, string location)
    {
        var status = spinner.CurrentSpinStatus;
        if (IsLeft(status.GetFreeSpinInfo())) ClaimRewards(spinner, callback, false);
        else if (!IsLeft(status.GetAdSpinInfo()) || spinner.GetRewardsToClaim().Count == 0) OnClaimWithAdFailed(spinner, callback);
        else if (AdManager.GetInstance().IsAdsEnabled && !spinner.HasWatchedClip) ClaimSpinnerRewardWithAd(spinner, kClipName, location, callback);
        else ClaimRewards(spinner, callback, true);
    }

    public void ClaimSpinnerRewardWithAd(ISpinner spinner, string uiName, string uiLocation, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback) =>
        AdManager.GetInstance().ShowAd(AdFormatType.Video, new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.DailyAdSpin,
            escrowPlacementId = AdPlacementIds.DailyAdSpin,
            purpose = kClipPurpose,
            uiName = uiName,
            uiLocation = uiLocation,
        }, status => ClaimAdReward(status, spinner, callback));

    /// <summary>Nothing is asked of the backend: what was won twice has been traded with the spin, and this tells for what.</summary>
    public void ConvertReward(SpinnerType spinnerType, string itemId, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback) =>
        VLSDKManager.Instance.ConvertReward(spinnerType, itemId, response =>
        {
            if (response.IsSuccess) LogRewardConversion(new() { ItemId = itemId, Quantity = 1 }, response.Response?.rewards);
            callback?.Invoke(response);
        });

    /// <summary>A clip that was watched counts until its turn has been had, whatever becomes of the answer.</summary>
    void ClaimAdReward(AdStatus adStatus, ISpinner spinner, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback)
    {
        spinner.HasWatchedClip = adStatus == AdStatus.SUCCESS;
        if (spinner.HasWatchedClip) ClaimRewards(spinner, callback, true);
        else OnClaimWithAdFailed(spinner, callback, adStatus == AdStatus.SKIPPED ? "" : ErrorMessages.GENERIC_ERROR_MESSAGE);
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

    /// <param name="message">Empty when the player himself left the clip.</param>
    static void OnClaimWithAdFailed(ISpinner spinner, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback, string? message = null) =>
        callback?.Invoke(new(ErrorCode.UnknownError, message ?? ErrorMessages.GENERIC_ERROR_MESSAGE, new ClaimSpinnerRewardReply(spinner.SpinnerType)));

    static bool IsLeft(SpinStatus? spins) => spins != null && spins.Used < spins.Total;

    static void LogRewardClaimTransaction(ISpinner spinner, IEnumerable<Reward> rewards, bool isAdSpin)
    {
        var name = spinner.SpinnerType.ToString().ToUpperInvariant() + (isAdSpin ? kForClip : "");
        Log(name, [TransactionItem.GetTransactionItem(name.ToLowerInvariant(), name.ToLowerInvariant(), 1)], Lines(rewards));
    }

    static void LogRewardConversion(Reward converted, IEnumerable<Reward>? rewards) => Log(kConversion, Lines([converted]), Lines(rewards));

    static List<TransactionItem> Lines(IEnumerable<Reward>? rewards) => RewardLines.From(rewards, GameAnalyticsEventTracker.kInGame) ?? [];

    static void Log(string name, List<TransactionItem> spent, List<TransactionItem> received) =>
        GameAnalyticsEventTracker.Instance.LogTransaction(new TransactionArgs
        {
            transactionName = name,
            transactionType = GameAnalyticsEventTracker.kInGame,
            SpentProds = spent,
            RecvdProds = received,
        });
}
