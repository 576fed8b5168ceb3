using Api;

namespace Client;

/// <summary>Counts one watched clip for a task, and claims its reward with the last.</summary>
public sealed class AdTaskHandler(ITaskManager tasks) : IPlayerTaskHandler
{
    public PlayerTaskHandlerType Type => PlayerTaskHandlerType.AdCounter;

    public void ProcessTask(PlayerTaskHandlerData playerTaskHandlerData, PlayerTask task, TaskProcessed callback)
    {
        var args = ((AdTaskHandlerData)playerTaskHandlerData).watchRequestArgs;
        if (task.Progress >= task.Target) ClaimTaskReward(task, args.purpose, args.placementId, callback);
        else AdManager.GetInstance().ShowRewardedVideoAdAfterRegisterRequest(args with { callback = Count });

        void Count(AdWatchResponse response) => OnAdCompletedCallback(response, task, args.purpose, args.placementId, callback).Forget();
    }

    async Task OnAdCompletedCallback(AdWatchResponse adWatchResponse, PlayerTask task, string purpose, string placementId, TaskProcessed callback)
    {
        if (adWatchResponse.adStatus == AdStatus.SUCCESS)
            task = (await tasks.IncrementTask([task], 1)).Response?.Find(counted => counted.TaskId == task.TaskId) ?? task;
        ClaimTaskReward(task, purpose, placementId, callback);
    }

    /// <summary>A task that is not due yet is answered as a failure, with its new count.</summary>
    static void ClaimTaskReward(PlayerTask task, string purpose, string placementId, TaskProcessed callback)
    {
        if (task.Progress < task.Target || task.Reward is not { IsClaimed: false, EscrowId.Length: > 0 } reward) callback(false, null, task);
        else
            AdManager.GetInstance().ClaimUnlockRewardForAd(placementId, reward.EscrowId,
                purpose, response => callback(response.IsSuccess, response.Response, task));
    }
}
