using Api;

namespace Client;

/// <summary>Keeps the player's tasks, such as watching video ads for a free crate.</summary>
public interface ITaskManager
{
    Task<VLAPIResponse<PlayerTask>> FetchTask(string taskId);

    /// <param name="clearTasks">Whether to forget all known tasks, even if the server doesn't answer.</param>
    Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(TaskType taskType, bool clearTasks);

    /// <param name="value">Steps that are added to the progress of each task.</param>
    Task<VLAPIResponse<List<PlayerTask>>> IncrementTask(List<PlayerTask> tasks, int value);

    /// <param name="taskType">Ignored, since the id is enough to find the task.</param>
    /// <param name="shouldRefresh">Whether to fetch an unknown task, so that a later call finds it.</param>
    PlayerTask? GetTaskForTaskId(string taskId, TaskType taskType, bool shouldRefresh);
    PlayerTask? GetTaskForItemId(string itemId, TaskType taskType, bool shouldRefresh);

    /// <summary>Returns a known task of this type. If there is none, returns null and fetches the tasks, so that a later call finds it.</summary>
    /// <param name="shouldRefresh">Whether to fetch the tasks again even if one of this type is known.</param>
    PlayerTask? GetTaskForTaskType(TaskType taskType, bool shouldRefresh);

    /// <summary>Reports the last step of a task, and claims its reward.</summary>
    void ClaimTaskReward(PlayerTask? task, Action<VLAPIResponse<List<Reward>>> callback);
    void RemovePlayerTask(string taskId);
    void RegisterTaskHandler(IPlayerTaskHandler handler);

    /// <summary>Lets the handler of the given type process a step of the task.</summary>
    void ProcessPlayerTask(string taskId, PlayerTaskHandlerType playerTaskHandlerType, PlayerTaskHandlerData playerTaskHandlerData, TaskProcessed callback);
}
