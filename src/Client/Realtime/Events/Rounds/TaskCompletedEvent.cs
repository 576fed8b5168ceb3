using Protocol.Rooms;

namespace Client;

/// <summary>A task is done.</summary>
public sealed class TaskCompletedEvent : CoreEvent
{
    public string TaskId = "";
    public TaskType TaskType;
}
