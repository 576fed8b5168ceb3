using Api;

namespace Client;

/// <summary>Cashes one watched clip in for a shorter wait; the server counts it.</summary>
public sealed class AdSpeedupTaskHandler(ITaskManager tasks) : IPlayerTaskHandler
{
    public PlayerTaskHandlerType Type => PlayerTaskHandlerType.AdSpeedup;

    public void ProcessTask(PlayerTaskHandlerData playerTaskHandlerData, PlayerTask task, TaskProcessed callback)
    {
        var args = ((AdTaskHandlerData)playerTaskHandlerData).watchRequestArgs;
        if (task.Progress >= task.Target) ClaimTaskReward(task.Reward?.EscrowId ?? "", task, args.purpose, args.placementId, callback);
        else AdManager.GetInstance().ShowRewardedVideoAdAfterRegisterRequest(args with { callback = Claim });

        void Claim(AdWatchResponse response)
        {
            args.callback?.Invoke(response);
            ClaimTaskReward(response.adWatchToken, task, args.purpose, args.placementId, callback);
        }
    }

    void ClaimTaskReward(string escrowId, PlayerTask task, string purpose, string placementId, TaskProcessed callback)
    {
        if (escrowId.Length == 0) callback(false, null, task);
        else AdManager.GetInstance().ClaimUnlockRewardForAd(placementId, escrowId, purpose, response => OnTaskRewardClaimed(response, task, callback).Forget());
    }

    async Task OnTaskRewardClaimed(VLAPIResponse<List<Reward>> response, PlayerTask task, TaskProcessed callback)
    {
        if (response.IsSuccess && await tasks.FetchTask(task.TaskId) is { IsSuccess: true, Response: { } counted }) task = counted;
        callback(response.IsSuccess, response.Response, task);
    }
}
