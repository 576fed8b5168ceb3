using Api;

namespace Client;

/// <summary>Takes some of a wait away for a clip, a few times for each crate.</summary>
public sealed class AdSpeedUpService(ITaskManager tasks) : ISpeedUpService
{
    /// <summary>The key under which a purchase says how its clip is shown.</summary>
    public const string kRequest = "adreq";

    string taskId = "";
    PlayerTask? adTask;

    public SpeedupType Type => SpeedupType.Ad;

    /// <summary>It knows how many clips are left.</summary>
    public bool IsInitialized => adTask != null;
    public bool CanPurchase => adTask is { } task && task.Progress < task.Target;
    public int Progress => adTask?.Progress ?? 0;
    public string ItemId => SpeedupDetails?.Id ?? "";
    public GameElement? SpeedupDetails => adTask?.Reward is { } reward ? GameElementManager.GetGameElementById(reward.ItemId) : null;

    public int GetSpeedUpCost(long durationInSecs) => adTask?.Target ?? -1;
    public int GetSpeedUpValueInSeconds() => SpeedupDetails?.Value ?? -1;

    public async Task<bool> RefreshService(string taskId)
    {
        if (taskId.Length == 0) return false;
        this.taskId = taskId;
        var response = await tasks.FetchTask(taskId);
        adTask = response.IsSuccess ? response.Response : null;
        return response.IsSuccess;
    }

    public void ResetService()
    {
        tasks.RemovePlayerTask(taskId);
        adTask = null;
    }

    public void PurchaseSpeedUp(int amountToSpend, Action<SpeedUpResult> callback, Dictionary<string, object?> data)
    {
        var reason = VLPurchaseFailureReason.None;
        var clip = (WatchAdRequestArgs)data[kRequest]! with
        {
            callback = watched => reason = watched.adStatus == AdStatus.SKIPPED ? VLPurchaseFailureReason.UserCancelled : VLPurchaseFailureReason.None,
        };
        tasks.ProcessPlayerTask(taskId, PlayerTaskHandlerType.AdSpeedup, new AdTaskHandlerData(clip), (isSuccess, rewards, task) =>
        {
            if (isSuccess) adTask = task;
            callback(new SpeedUpResult(isSuccess, reason, rewards, task));
        });
    }
}
