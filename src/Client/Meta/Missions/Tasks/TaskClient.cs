using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the service of counted tasks.</summary>
public sealed class TaskClient(ChannelBase channel) : GRPCClientBase
{
    readonly TimeBoundTask.TimeBoundTaskClient client = new(channel);

    public Task<VLAPIResponse<PlayerTask>> FetchTask(string gameId, string playerId, string taskId) =>
        Send(client.FetchTaskAsync, new FetchTaskRequest { GameId = gameId, PlayerId = playerId, TaskId = taskId }, reply => reply.Task);

    public Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(string gameId, string playerId, TaskType type) =>
        Send(client.FetchTasksAsync, new FetchTasksRequest { GameId = gameId, PlayerId = playerId, Type = type }, reply => reply.Tasks.ToList());

    public Task<VLAPIResponse<List<PlayerTask>>> UpdateTasks(string gameId, string playerId, IEnumerable<PlayerTaskUpdate> updates) =>
        Send(client.UpdateTasksAsync, new UpdateTasksRequest { GameId = gameId, PlayerId = playerId, TaskUpdates = { updates } }, reply => reply.Tasks.ToList());
}
