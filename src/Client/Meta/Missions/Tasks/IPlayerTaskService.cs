using Api;

namespace Client;

/// <summary>The service that counts the player's tasks.</summary>
public interface IPlayerTaskService
{
    Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(string gameId, string playerId, TaskType taskType);

    /// <summary>Each step tells the new count, not the difference.</summary>
    Task<VLAPIResponse<List<PlayerTask>>> UpdateTasks(string gameId, string playerId, IEnumerable<PlayerTaskUpdate> taskUpdates);
    Task<VLAPIResponse<PlayerTask>> FetchTask(string gameId, string playerId, string taskId);
}
