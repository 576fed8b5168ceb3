using Protocol.Rooms;

namespace Client;

/// <summary>A task has been completed.</summary>
public sealed class TaskCompletedEvent : CoreEvent
{
    public string TaskId = "";
    public TaskType TaskType;
}
