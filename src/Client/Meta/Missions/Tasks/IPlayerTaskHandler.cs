using Api;

namespace Client;

/// <summary>How a step of a task ended, what it paid, and the task as it is now.</summary>
public delegate void TaskProcessed(bool isSuccess, List<Reward>? rewards, PlayerTask? task);

/// <summary>Does one step of one kind of task.</summary>
public interface IPlayerTaskHandler
{
    PlayerTaskHandlerType Type { get; }
    void ProcessTask(PlayerTaskHandlerData playerTaskHandlerData, PlayerTask task, TaskProcessed callback);
}
