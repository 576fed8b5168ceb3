using Protocol.Rooms;

namespace Client;

/// <summary>A task has failed, or the doll has warned a new player who moved.</summary>
public sealed class TaskFailedEvent : CoreEvent
{
    public string TaskId = "";
    public TaskType TaskType;
}
