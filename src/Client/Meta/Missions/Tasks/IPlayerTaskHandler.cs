using Api;

namespace Client;

/// <summary>Called when a step of a task has been processed.</summary>
/// <param name="isSuccess">True if a reward was paid. False if the step has failed, or has only advanced the task.</param>
/// <param name="task">Null if the task is unknown and can't be fetched.</param>
public delegate void TaskProcessed(bool isSuccess, List<Reward>? rewards, PlayerTask? task);

/// <summary>Processes steps of one kind of task.</summary>
public interface IPlayerTaskHandler
{
    PlayerTaskHandlerType Type { get; }
    void ProcessTask(PlayerTaskHandlerData playerTaskHandlerData, PlayerTask task, TaskProcessed callback);
}
