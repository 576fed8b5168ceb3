using Api;

namespace Client;

/// <summary>Keeps the counted tasks that were fetched, and hands each step to the handler of its kind.</summary>
public sealed class PlayerTaskManager(TaskClient client) : ITaskManager
{
    readonly Dictionary<string, PlayerTask> mTasks = [];
    readonly Dictionary<PlayerTaskHandlerType, IPlayerTaskHandler> mHandlers = [];

    public async Task<VLAPIResponse<PlayerTask>> FetchTask(string taskId)
    {
        var response = await client.FetchTask(VLConstants.ClientGameId, VLSDKManager.PlayerId, taskId);
        if (response is { IsSuccess: true, Response: { } task }) mTasks[taskId] = task;
        else if (response.Status == ErrorCode.PlayerTaskNotFound) RemovePlayerTask(taskId);
        return response;
    }

    public Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(TaskType taskType, bool clearTasks) =>
        Keep(client.FetchTasks(VLConstants.ClientGameId, VLSDKManager.PlayerId, taskType), clearTasks);

    public Task<VLAPIResponse<List<PlayerTask>>> IncrementTask(List<PlayerTask> tasks, int value) => Keep(client.UpdateTasks(VLConstants.ClientGameId, VLSDKManager.PlayerId,
        tasks.Select(task => new PlayerTaskUpdate { TaskId = task.TaskId, Progress = task.Progress + value })));

    public PlayerTask? GetTaskForTaskId(string taskId, TaskType taskType, bool shouldRefresh)
    {
        if (!mTasks.TryGetValue(taskId, out var task) && shouldRefresh) FetchTask(taskId).Forget();
        return task;
    }

    public PlayerTask? GetTaskForItemId(string itemId, TaskType taskType, bool shouldRefresh)
    {
        var task = mTasks.Values.FirstOrDefault(known => known.Reward?.ItemId == itemId);
        if (task is null && shouldRefresh) FetchTasks(taskType, false).Forget();
        return task;
    }

    public void RemovePlayerTask(string taskId) => mTasks.Remove(taskId);
    public void RegisterTaskHandler(IPlayerTaskHandler handler) => mHandlers.TryAdd(handler.Type, handler);

    public void ProcessPlayerTask(string taskId, PlayerTaskHandlerType playerTaskHandlerType, PlayerTaskHandlerData playerTaskHandlerData, TaskProcessed callback)
    {
        Process().Forget();

        async Task Process()
        {
            var task = mTasks.GetValueOrDefault(taskId) ?? (await FetchTask(taskId)).Response;
            if (task != null && mHandlers.TryGetValue(playerTaskHandlerType, out var handler)) handler.ProcessTask(playerTaskHandlerData, task, callback);
            else callback(false, null, task);
        }
    }

    async Task<VLAPIResponse<List<PlayerTask>>> Keep(Task<VLAPIResponse<List<PlayerTask>>> call, bool clearTasks = false)
    {
        var response = await call;
        if (response is not { IsSuccess: true, Response: { } tasks }) return response;
        if (clearTasks) mTasks.Clear();
        foreach (var task in tasks) mTasks[task.TaskId] = task;
        return response;
    }
}
