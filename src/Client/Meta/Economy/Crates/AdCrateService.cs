using Api;

namespace Client;

/// <summary>Claims crates that are paid for by watching ads.</summary>
public sealed class AdCrateService(AnalyticsLogger analyticsLogger, CrateDataService dataService)
{
    static ITaskManager Tasks => VLSDKManager.Instance.TaskManager;

    public static string GetAdCrateTaskId(string crateId) => "TSK-AD-" + crateId;

    /// <summary>Whether the crate hasn't been claimed yet, or its task has expired since.</summary>
    public bool CanClaimCrate(string crateId) =>
        Tasks.GetTaskForItemId(crateId, TaskType.Rewardable, true) is not { Reward.IsClaimed: true } task || task.IsExpired();

    public Task<VLAPIResponse<PlayerTask>> FetchCrateTask(string crateId) => Tasks.FetchTask(crateId);

    /// <summary>Shows an ad and claims the daily reward for it.</summary>
    public void ClaimAdCrate(string uiName, string uiLocation, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback)
    {
        if (Tasks.GetTaskForTaskId(dataService.AdCrateTaskId, TaskType.Piggybank, false)?.IsExpired() == true) callback(false, crateData, null);
        else
            WatchAd(dataService.AdCrateTaskId,
                new() { placementId = "ad_crate", purpose = "free_ad_crate", uiName = uiName, uiLocation = uiLocation }, crateData, callback);
    }

    /// <summary>Shows one of the ads that a crate requires. Only the last one reports success.</summary>
    public void ClaimIncrementalAdCrate(string uiName, string uiLocation, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback) =>
        WatchAd(GetAdCrateTaskId(crateData.Id),
        new() { placementId = CrateManager.FREE_CRATE_AD_PLACEMENTID, purpose = "watch_x_ad", uiName = uiName, uiLocation = uiLocation }, crateData, callback);

    void WatchAd(string taskId, WatchAdRequestArgs adRequest, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback)
    {
        Tasks.ProcessPlayerTask(taskId, PlayerTaskHandlerType.AdCounter, new AdTaskHandlerData(adRequest),
            (isSuccess, rewards, _) => OnWatched(isSuccess, rewards).Forget());

        async Task OnWatched(bool isSuccess, List<Reward>? rewards)
        {
            if (isSuccess)
            {
                await Tasks.FetchTask(taskId);
                analyticsLogger.LogConversionTransaction(crateData, rewards, 1);
            }
            callback(isSuccess, crateData, isSuccess ? rewards : null);
        }
    }
}
