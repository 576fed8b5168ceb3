using Protocol.Rooms;

namespace Client;

/// <summary>A task has failed.</summary>
public sealed class TaskFailedEvent : CoreEvent
{
    public string TaskId = "";
    public TaskType TaskType;
}
