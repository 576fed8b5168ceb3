/*
 * Answers calls about a player's tasks. Each method hands a lambda to calls.InGame, which supplies
 * the call and the player's game, and the lambda leaves the lookup or the progress to Tasks, with
 * call.Now as the time.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>Lists the player's counted tasks, and receives reports of their progress.</summary>
public sealed class TaskService(Calls calls, Tasks tasks) : TimeBoundTask.TimeBoundTaskBase
{
    public override Task<FetchTaskReply> FetchTask(FetchTaskRequest request, ServerCallContext context) =>
        calls.InGame<FetchTaskReply>(context, request.PlayerId, (call, game) =>
        {
            if (tasks.Find(game, request.TaskId, call.Now) is not { } task)
                return Calls.ReplyWith<FetchTaskReply>(ErrorCode.PlayerTaskNotFound);
            return new() { Task = task };
        });

    public override Task<FetchTasksReply> FetchTasks(FetchTasksRequest request, ServerCallContext context) =>
        calls.InGame<FetchTasksReply>(context, request.PlayerId, (call, game) => new() { Tasks = { tasks.All(game, request.Type, call.Now) } });

    public override Task<UpdateTasksReply> UpdateTasks(UpdateTasksRequest request, ServerCallContext context) =>
        calls.InGame<UpdateTasksReply>(context, request.PlayerId, (call, game) =>
        {
            var reply = new UpdateTasksReply();
            // Reports run one by one in the order of the request, so an id that appears twice is
            // reported twice.
            foreach (var update in request.TaskUpdates)
            {
                // Null if there is no such task.
                var task = tasks.Report(game, update.TaskId, update.Progress, call.Now);
                // Unknown ids are skipped without an error: three updates with one unknown id
                // bring two tasks back.
                if (task is not null)
                    reply.Tasks.Add(task);
            }
            return reply;
        });
}
