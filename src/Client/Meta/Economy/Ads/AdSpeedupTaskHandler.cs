using Api;

namespace Client;

/// <summary>Shows an ad and claims its reward, such as a shorter wait for a crate. The claim also advances the task.</summary>
public sealed class AdSpeedupTaskHandler(ITaskManager tasks) : IPlayerTaskHandler
{
    public PlayerTaskHandlerType Type => PlayerTaskHandlerType.AdSpeedup;

    public void ProcessTask(PlayerTaskHandlerData playerTaskHandlerData, PlayerTask task, TaskProcessed callback)
    {
        var args = ((AdTaskHandlerData)playerTaskHandlerData).watchRequestArgs;
        bool isComplete = task.Progress >= task.Target;
        if (isComplete)
            ClaimTaskReward(escrowId: task.Reward?.EscrowId ?? "", promised: null, task, args.purpose, args.placementId, callback);
        else
            AdManager.GetInstance().ShowRewardedVideoAdAfterRegisterRequest(args with { callback = Claim });

        void Claim(AdWatchResponse response)
        {
            args.callback?.Invoke(response);
            ClaimTaskReward(escrowId: response.adWatchToken, response.rewards?.ToList(), task, args.purpose, args.placementId, callback);
        }
    }

    /// <param name="escrowId">Id under which the server holds the reward; empty if there is none, for example after an ad that was skipped.</param>
    /// <param name="promised">The rewards that the server holds for the ad. Reported if they were paid, but the response to the claim was lost.</param>
    void ClaimTaskReward(string escrowId, List<Reward>? promised, PlayerTask task, string purpose, string placementId, TaskProcessed callback)
    {
        if (escrowId.Length == 0) callback(isSuccess: false, rewards: null, task);
        else
            AdManager.GetInstance().ClaimUnlockRewardForAd(placementId, escrowId, purpose,
                response => OnTaskRewardClaimed(response, promised, task, callback).Forget());
    }

    /// <summary>Reports the result of a claim. If there was no response, the new progress of the task tells whether the reward was paid.</summary>
    async Task OnTaskRewardClaimed(VLAPIResponse<List<Reward>> response, List<Reward>? promised, PlayerTask task, TaskProcessed callback)
    {
        bool hasNoResponse = response.Status == ErrorCode.UnknownError;
        bool isRefused = !response.IsSuccess && !hasNoResponse;
        if (isRefused)
        {
            callback(isSuccess: false, response.Response, task);
            return;
        }
        var fetched = await tasks.FetchTask(task.TaskId);
        var updated = fetched is { IsSuccess: true, Response: { } current } ? current : task;
        if (response.IsSuccess)
        {
            callback(isSuccess: true, response.Response, updated);
            return;
        }
        // A claim that was paid has also advanced the task.
        bool wasPaid = updated.Progress > task.Progress;
        callback(wasPaid, wasPaid ? promised : response.Response, updated);
    }
}
