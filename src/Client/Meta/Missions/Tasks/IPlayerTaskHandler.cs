using Api;

namespace Client;

/// <summary>Called when a step of a task has been processed. Receives whether the task has paid, what it has paid, and its new state.</summary>
public delegate void TaskProcessed(bool isSuccess, List<Reward>? rewards, PlayerTask? task);

/// <summary>Processes steps of one kind of task.</summary>
public interface IPlayerTaskHandler
{
    PlayerTaskHandlerType Type { get; }
    void ProcessTask(PlayerTaskHandlerData playerTaskHandlerData, PlayerTask task, TaskProcessed callback);
}
