namespace Protocol.Rooms;

/// <summary>The kind of a task in a classic room.</summary>
public enum TaskType : byte
{
    NONE,
    SHORT,
    LONG,
    COMMON,
    SUBTASK,
    SABOTAGE,
    SABOTAGE_FIX,
    ROYALE,
    COLLECT,
}
