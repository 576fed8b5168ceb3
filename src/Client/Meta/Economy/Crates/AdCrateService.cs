using Api;

namespace Client;

/// <summary>Crates that are paid for by watching clips.</summary>
public sealed class AdCrateService(AnalyticsLogger analyticsLogger, CrateDataService dataService)
{
    static ITaskManager Tasks => VLSDKManager.Instance.TaskManager;

    public static string GetAdCrateTaskId(string crateId) => "TSK-AD-" + crateId;

    /// <summary>Its clips are not used up for today.</summary>
    public bool CanClaimCrate(string crateId) =>
        Tasks.GetTaskForItemId(crateId, TaskType.Rewardable, true) is not { Reward.IsClaimed: true } task || task.IsExpired();

    public Task<VLAPIResponse<PlayerTask>> FetchCrateTask(string crateId) => Tasks.FetchTask(crateId);

    /// <summary>The crate of the day, for one clip.</summary>
    public void ClaimAdCrate(string uiName, string uiLocation, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback)
    {
        if (Tasks.GetTaskForTaskId(dataService.AdCrateTaskId, TaskType.Piggybank, false)?.IsExpired() == true) callback(false, crateData, null);
        else
            Watch(dataService.AdCrateTaskId,
                new() { placementId = "ad_crate", purpose = "free_ad_crate", uiName = uiName, uiLocation = uiLocation }, crateData, callback);
    }

    /// <summary>One of the clips that a crate asks for; only the last is answered with success.</summary>
    public void ClaimIncrementalAdCrate(string uiName, string uiLocation, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback) =>
        Watch(GetAdCrateTaskId(crateData.Id),
        new() { placementId = CrateManager.FREE_CRATE_AD_PLACEMENTID, purpose = "watch_x_ad", uiName = uiName, uiLocation = uiLocation }, crateData, callback);

    void Watch(string taskId, WatchAdRequestArgs clip, CrateData crateData, Action<bool, CrateData, List<Reward>?> callback)
    {
        Tasks.ProcessPlayerTask(taskId, PlayerTaskHandlerType.AdCounter, new AdTaskHandlerData(clip),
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
