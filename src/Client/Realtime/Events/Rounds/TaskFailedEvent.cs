using Protocol.Rooms;

namespace Client;

/// <summary>The local player has failed a task. Also raised when the doll only warns the player for moving, since they are new.</summary>
public sealed class TaskFailedEvent : CoreEvent
{
    public string TaskId = "";
    public TaskType TaskType;
}
