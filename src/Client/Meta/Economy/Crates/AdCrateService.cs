using Api;

namespace Client;

/// <summary>Claims crates that are paid for by watching ads.</summary>
/// <remarks>Unused: no screen offers such crates.</remarks>
public sealed class AdCrateService(AnalyticsLogger analyticsLogger, CrateDataService dataService)
{
    static ITaskManager Tasks => VLSDKManager.Instance.TaskManager;

    public static string GetAdCrateTaskId(string crateId) => "TSK-AD-" + crateId;

    /// <summary>False after the player has claimed the crate, until its task expires.</summary>
    public bool CanClaimCrate(string crateId)
    {
        var task = Tasks.GetTaskForItemId(crateId, TaskType.Rewardable, shouldRefresh: true);
        if (task is not { Reward.IsClaimed: true }) return true;
        return task.IsExpired();
    }

    /// <summary>Fetches the task that has the same id as the crate.</summary>
    public Task<VLAPIResponse<PlayerTask>> FetchCrateTask(string crateId) => Tasks.FetchTask(crateId);

    /// <summary>Shows an ad and claims the daily reward for it.</summary>
    public void ClaimAdCrate(string uiName, string uiLocation, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback)
    {
        string taskId = dataService.AdCrateTaskId;
        // The task is found by its id. The type doesn't matter.
        if (Tasks.GetTaskForTaskId(taskId, TaskType.Piggybank, shouldRefresh: false)?.IsExpired() == true)
        {
            callback(false, crateData, null);
            return;
        }
        var adRequest = new WatchAdRequestArgs { placementId = "ad_crate", purpose = "free_ad_crate", uiName = uiName, uiLocation = uiLocation };
        WatchAd(taskId, adRequest, crateData, callback);
    }

    /// <summary>Shows one of the ads that the player has to watch for a crate. The callback reports a success only after the last one.</summary>
    public void ClaimIncrementalAdCrate(string uiName, string uiLocation, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback)
    {
        var adRequest = new WatchAdRequestArgs
        {
            placementId = CrateManager.FREE_CRATE_AD_PLACEMENTID,
            purpose = "watch_x_ad",
            uiName = uiName,
            uiLocation = uiLocation,
        };
        WatchAd(GetAdCrateTaskId(crateData.Id), adRequest, crateData, callback);
    }

    void WatchAd(string taskId, WatchAdRequestArgs adRequest, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback)
    {
        Tasks.ProcessPlayerTask(taskId, PlayerTaskHandlerType.AdCounter, new AdTaskHandlerData(adRequest),
            (isSuccess, rewards, _) => OnWatched(isSuccess, rewards).Forget());

        async Task OnWatched(bool isSuccess, List<Reward>? rewards)
        {
            if (isSuccess)
            {
                await Tasks.FetchTask(taskId);
                analyticsLogger.LogConversionTransaction(crateData, rewards, inputQty: 1);
            }
            callback(isSuccess, crateData, isSuccess ? rewards : null);
        }
    }
}
