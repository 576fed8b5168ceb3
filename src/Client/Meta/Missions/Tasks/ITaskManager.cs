using Api;

namespace Client;

/// <summary>The player's counted tasks, as far as they have been fetched.</summary>
public interface ITaskManager
{
    Task<VLAPIResponse<PlayerTask>> FetchTask(string taskId);
    Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(TaskType taskType, bool clearTasks);
    Task<VLAPIResponse<List<PlayerTask>>> IncrementTask(List<PlayerTask> tasks, int value);

    /// <param name="shouldRefresh">An unknown one is fetched for the next time, here and by its item.</param>
    PlayerTask? GetTaskForTaskId(string taskId, TaskType taskType, bool shouldRefresh);
    PlayerTask? GetTaskForItemId(string itemId, TaskType taskType, bool shouldRefresh);
    PlayerTask? GetTaskForTaskType(TaskType taskType, bool shouldRefresh);

    /// <summary>Takes the last step of a task and what it pays.</summary>
    void ClaimTaskReward(PlayerTask? task, Action<VLAPIResponse<List<Reward>>> callback);
    void RemovePlayerTask(string taskId);
    void RegisterTaskHandler(IPlayerTaskHandler handler);

    /// <summary>The callback is answered once.</summary>
    void ProcessPlayerTask(string taskId, PlayerTaskHandlerType playerTaskHandlerType, PlayerTaskHandlerData playerTaskHandlerData, TaskProcessed callback);
}
