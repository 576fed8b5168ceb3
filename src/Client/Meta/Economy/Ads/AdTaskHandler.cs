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

        void Count(AdWatchResponse response)
        {
            args.callback?.Invoke(response);
            OnAdCompletedCallback(response, task, args.purpose, args.placementId, callback).Forget();
        }
    }

    async Task OnAdCompletedCallback(AdWatchResponse adWatchResponse, PlayerTask task, string purpose, string placementId, TaskProcessed callback)
    {
        if (adWatchResponse.adStatus == AdStatus.SUCCESS)
        {
            var response = await tasks.IncrementTask([task], 1);
            // the same count once more: if only the answer was lost, it stays at that
            if (response.Status == ErrorCode.UnknownError) response = await tasks.IncrementTask([task], 1);
            task = response.Response?.Find(counted => counted.TaskId == task.TaskId) ?? task;
        }
        ClaimTaskReward(task, purpose, placementId, callback);
    }

    /// <summary>A task that is not due yet is answered as a failure, with its new count.</summary>
    void ClaimTaskReward(PlayerTask task, string purpose, string placementId, TaskProcessed callback)
    {
        if (task.Progress < task.Target || task.Reward is not { IsClaimed: false, EscrowId.Length: > 0 } reward) callback(false, null, task);
        else
            AdManager.GetInstance().ClaimUnlockRewardForAd(placementId, reward.EscrowId,
                purpose, response => OnTaskRewardClaimed(response, task, callback).Forget());
    }

    /// <summary>The answer alone may have been lost, now or at an earlier try: then the task knows that it has paid.</summary>
    async Task OnTaskRewardClaimed(VLAPIResponse<List<Reward>> response, PlayerTask task, TaskProcessed callback)
    {
        bool isPaid = response.IsSuccess || await tasks.FetchTask(task.TaskId) is { IsSuccess: true, Response.Reward.IsClaimed: true };
        callback(isPaid, response.Response, task);
    }
}
