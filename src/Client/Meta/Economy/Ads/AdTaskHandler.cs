using Api;

namespace Client;

/// <summary>Shows an ad and counts it towards a task. After the last ad, claims the task's reward.</summary>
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
        if (adWatchResponse.adStatus != AdStatus.SUCCESS)
        {
            callback(isSuccess: false, rewards: null, task);
            return;
        }
        var response = await tasks.IncrementTask([task], 1);
        // Reports the same progress again. If only the response was lost, the server doesn't count it twice.
        if (response.Status == ErrorCode.UnknownError) response = await tasks.IncrementTask([task], 1);
        var counted = response.Response?.Find(updated => updated.TaskId == task.TaskId) ?? task;
        ClaimTaskReward(counted, purpose, placementId, callback);
    }

    /// <summary>Claims the reward if the task is complete and the reward unclaimed. Otherwise reports a failure, with the task's new progress.</summary>
    void ClaimTaskReward(PlayerTask task, string purpose, string placementId, TaskProcessed callback)
    {
        if (task.Progress < task.Target || task.Reward is not { IsClaimed: false, EscrowId.Length: > 0 } reward)
        {
            callback(isSuccess: false, rewards: null, task);
            return;
        }
        AdManager.GetInstance().ClaimUnlockRewardForAd(placementId, reward.EscrowId,
            purpose, response => OnTaskRewardClaimed(response, task, callback).Forget());
    }

    /// <summary>
    /// Reports the result of a claim. A failed claim counts as a success if the server has marked the reward as claimed, since the response may have been
    /// lost, now or in an earlier attempt.
    /// </summary>
    async Task OnTaskRewardClaimed(VLAPIResponse<List<Reward>> response, PlayerTask task, TaskProcessed callback)
    {
        bool isPaid = response.IsSuccess;
        if (!isPaid)
        {
            var fetched = await tasks.FetchTask(task.TaskId);
            isPaid = fetched is { IsSuccess: true, Response.Reward.IsClaimed: true };
        }
        callback(isPaid, response.Response, task);
    }
}
