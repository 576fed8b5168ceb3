using Api;
using VelMora.Core;

namespace Client;

/// <summary>
/// Keeps the player's tasks after they were fetched, and fetches unfinished ones again when their time is up. A step of a task, such as watching a video ad, is
/// processed by a handler.
/// </summary>
public sealed class PlayerTaskManager : ITaskManager
{
    readonly IPlayerTaskService client;
    readonly Dictionary<string, PlayerTask> taskDictionary = [];
    readonly Dictionary<PlayerTaskHandlerType, IPlayerTaskHandler> playerTaskHandlers = [];

    public PlayerTaskManager(IPlayerTaskService client)
    {
        this.client = client;
        RegisterTaskHandler(new AdTaskHandler(this));
        RegisterTaskHandler(new AdSpeedupTaskHandler(this));
    }

    /// <summary>Called with the item id of a task's reward when the task's time was up and it has been fetched again.</summary>
    public static event Action<string>? OnItemTaskRefreshed;
    public static event Action<PlayerTask>? OnPlayerTaskRefreshed;

    public async Task<VLAPIResponse<PlayerTask>> FetchTask(string taskId)
    {
        if (!Util.IsInternetReachable) return Failure<PlayerTask>();
        var response = await client.FetchTask(VLConstants.ClientGameId, VLSDKManager.PlayerId, taskId);
        if (response is { IsSuccess: true, Response: { } task }) UpdateTaskDictionary(task);
        else if (response.Status == ErrorCode.PlayerTaskNotFound) RemovePlayerTask(taskId);
        return response;
    }

    /// <param name="clearTasks">Whether to forget all known tasks, even if the server doesn't answer.</param>
    public Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(TaskType taskType, bool clearTasks)
    {
        if (clearTasks) taskDictionary.Keys.ToList().ForEach(RemovePlayerTask);
        if (!Util.IsInternetReachable) return Task.FromResult(Failure<List<PlayerTask>>());
        return KeepTasks(client.FetchTasks(VLConstants.ClientGameId, VLSDKManager.PlayerId, taskType));
    }

    public Task<VLAPIResponse<List<PlayerTask>>> IncrementTask(List<PlayerTask> tasks, int value)
    {
        var updates = tasks.Select(task => new PlayerTaskUpdate { TaskId = task.TaskId, Progress = task.Progress + value });
        return KeepTasks(client.UpdateTasks(VLConstants.ClientGameId, VLSDKManager.PlayerId, updates));
    }

    public void ClaimTaskReward(PlayerTask? task, Action<VLAPIResponse<List<Reward>>> callback)
    {
        Claim().Forget();

        async Task Claim()
        {
            if (task != null)
            {
                // Reports the last step. Before that, the server doesn't pay.
                var response = await IncrementTask([task], value: 1);
                if (response.IsSuccess && task.Reward?.EscrowId is { Length: > 0 } escrowId)
                {
                    VLSDKManager.Instance.ClaimEscrow(escrowId, callback);
                    return;
                }
            }
            callback(Failure<List<Reward>>());
        }
    }

    public PlayerTask? GetTaskForTaskId(string taskId, TaskType taskType, bool shouldRefresh)
    {
        if (!taskDictionary.TryGetValue(taskId, out var task) && shouldRefresh) FetchTask(taskId).Forget();
        return task;
    }

    public PlayerTask? GetTaskForItemId(string itemId, TaskType taskType, bool shouldRefresh)
    {
        var task = taskDictionary.Values.FirstOrDefault(known => known.Reward?.ItemId == itemId);
        if (task is null && shouldRefresh) FetchTasks(taskType, clearTasks: false).Forget();
        return task;
    }

    public PlayerTask? GetTaskForTaskType(TaskType taskType, bool shouldRefresh)
    {
        var task = taskDictionary.Values.FirstOrDefault(known => known.Type == taskType);
        // If no task of this type is known, the tasks are fetched even without shouldRefresh.
        if (task is null || shouldRefresh) FetchTasks(taskType, clearTasks: false).Forget();
        return task;
    }

    public void RemovePlayerTask(string taskId)
    {
        GameTimerManager.Instance.RemoveTimer(taskId);
        taskDictionary.Remove(taskId);
    }

    public void RegisterTaskHandler(IPlayerTaskHandler handler) => playerTaskHandlers.TryAdd(handler.Type, handler);

    public void ProcessPlayerTask(string taskId, PlayerTaskHandlerType playerTaskHandlerType,
        PlayerTaskHandlerData playerTaskHandlerData, TaskProcessed callback)
    {
        Process().Forget();

        async Task Process()
        {
            var task = taskDictionary.GetValueOrDefault(taskId) ?? (await FetchTask(taskId)).Response;
            if (task != null && playerTaskHandlers.TryGetValue(playerTaskHandlerType, out var handler))
                handler.ProcessTask(playerTaskHandlerData, task, callback);
            else callback(isSuccess: false, rewards: null, task);
        }
    }

    async Task<VLAPIResponse<List<PlayerTask>>> KeepTasks(Task<VLAPIResponse<List<PlayerTask>>> call)
    {
        var response = await call;
        if (response is not { IsSuccess: true, Response: { } tasks }) return response;
        tasks.ForEach(UpdateTaskDictionary);
        return response;
    }

    /// <summary>Stores a task, and starts its timer unless the task is complete. Screens find the timer by the task's id.</summary>
    void UpdateTaskDictionary(PlayerTask task)
    {
        RemovePlayerTask(task.TaskId); // ends the old timer
        taskDictionary[task.TaskId] = task;
        if (task.IsComplete) return;
        GameTimerManager.Instance.AddTimer(new TimerArgs
        {
            id = task.TaskId,
            startTimeStamp = VLSDKManager.ServerTimestamp,
            endTimeStamp = task.ExpiryTime,
            type = TimerTypes.Single,
            destroyOnComplete = true,
        }).SubscribeToTimerEndEvent(OnTimerExpired);
    }

    void OnTimerExpired(GameTimer timer)
    {
        if (taskDictionary.ContainsKey(timer.Id)) RefreshTask(timer.Id).Forget();
    }

    async Task RefreshTask(string taskId)
    {
        await FetchTask(taskId);
        if (!taskDictionary.TryGetValue(taskId, out var task)) return;
        // The reward that a pet has saved up can still be claimed.
        if (task.IsExpired() && task is not { Type: TaskType.Piggybank, IsComplete: true })
        {
            RemovePlayerTask(taskId);
            return;
        }
        if (task.Reward is { ItemId: { Length: > 0 } item }) Safely.Call(OnItemTaskRefreshed, item);
        Safely.Call(OnPlayerTaskRefreshed, task);
    }

    static VLAPIResponse<T> Failure<T>() => new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
}
