using Api;

namespace Client;

/// <summary>Shortens the wait for a crate by watching ads, a limited number of times for each crate.</summary>
public sealed class AdSpeedUpService(ITaskManager tasks) : ISpeedUpService
{
    /// <summary>Key of the <see cref="WatchAdRequestArgs"/> in the data of a purchase.</summary>
    public const string kRequest = "adreq";

    string taskId = "";
    PlayerTask? adTask;

    public SpeedupType Type => SpeedupType.Ad;

    /// <summary>True while the numbers of watched and allowed ads are known.</summary>
    public bool IsInitialized => adTask != null;
    public bool CanPurchase => adTask is { } task && task.Progress < task.Target;
    public int Progress => adTask?.Progress ?? 0;
    public string ItemId => SpeedupDetails?.Id ?? "";
    public GameElement? SpeedupDetails => adTask?.Reward is { } reward ? GameElementManager.GetGameElementById(reward.ItemId) : null;

    /// <summary>The "cost" is the number of ads allowed for a crate, whatever the duration; -1 if unknown.</summary>
    public int GetSpeedUpCost(long durationInSecs) => adTask?.Target ?? -1;

    /// <summary>Seconds by which each ad shortens the wait; -1 if unknown.</summary>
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

    /// <summary>Shows one ad, which shortens the wait if the player watches it to the end.</summary>
    /// <param name="amountToSpend">Not used, since an ad costs nothing.</param>
    public void PurchaseSpeedUp(int amountToSpend, Action<SpeedUpResult> callback, Dictionary<string, object?> data)
    {
        bool wasSkipped = false;
        var adRequest = (WatchAdRequestArgs)data[kRequest]!;
        adRequest = adRequest with { callback = OnAdEnded };
        tasks.ProcessPlayerTask(taskId, PlayerTaskHandlerType.AdSpeedup, new AdTaskHandlerData(adRequest), (isSuccess, rewards, task) =>
        {
            if (isSuccess) adTask = task;
            var reason = wasSkipped ? VLPurchaseFailureReason.UserCancelled : VLPurchaseFailureReason.None;
            callback(new SpeedUpResult(isSuccess, reason, rewards, task));
        });

        // Called before the result of the task is reported.
        void OnAdEnded(AdWatchResponse ad)
        {
            wasSkipped = ad.adStatus == AdStatus.SKIPPED;
        }
    }
}
