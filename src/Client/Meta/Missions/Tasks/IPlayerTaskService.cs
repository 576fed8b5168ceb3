using Api;

namespace Client;

/// <summary>Calls of the server's task service.</summary>
public interface IPlayerTaskService
{
    Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(string gameId, string playerId, TaskType taskType);

    /// <summary>Reports the new progress of tasks: the whole count, not the difference.</summary>
    Task<VLAPIResponse<List<PlayerTask>>> UpdateTasks(string gameId, string playerId, IEnumerable<PlayerTaskUpdate> taskUpdates);
    Task<VLAPIResponse<PlayerTask>> FetchTask(string gameId, string playerId, string taskId);
}
