/*
 * Turns each task call into one gRPC request and unwraps the reply to the tasks inside it. The
 * inherited Send takes the generated method, the request and a selector for the result, so a new
 * call needs only these three.
 */
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the server's task service.</summary>
public sealed class TaskClient(ChannelBase channel) : GRPCClientBase, IPlayerTaskService
{
    readonly TimeBoundTask.TimeBoundTaskClient client = new(channel);

    public Task<VLAPIResponse<PlayerTask>> FetchTask(string gameId, string playerId, string taskId) =>
        Send(client.FetchTaskAsync, new FetchTaskRequest { GameId = gameId, PlayerId = playerId, TaskId = taskId }, reply => reply.Task);

    public Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(string gameId, string playerId, TaskType taskType) =>
        Send(client.FetchTasksAsync, new FetchTasksRequest { GameId = gameId, PlayerId = playerId, Type = taskType }, reply => reply.Tasks.ToList());

    /// <summary>
    /// The initializer copies taskUpdates into the request's repeated field, so a lazy sequence is
    /// run here.
    /// </summary>
    public Task<VLAPIResponse<List<PlayerTask>>> UpdateTasks(string gameId, string playerId, IEnumerable<PlayerTaskUpdate> taskUpdates) =>
        Send(client.UpdateTasksAsync, new UpdateTasksRequest { GameId = gameId, PlayerId = playerId, TaskUpdates = { taskUpdates } },
            reply => reply.Tasks.ToList());
}
