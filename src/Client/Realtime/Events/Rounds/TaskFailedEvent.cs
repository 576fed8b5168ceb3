using Protocol.Rooms;

namespace Client;

/// <summary>A task of the local player has failed or wasn't accepted. Also raised when the doll warns a new player instead of eliminating them.</summary>
public sealed class TaskFailedEvent : CoreEvent
{
    public string TaskId = "";
    public TaskType TaskType;
}
