namespace Protocol.Rooms;

/// <summary>When the shared task bar moves.</summary>
public enum TaskbarUpdate : byte
{
    NONE,
    NEVER,
    ALWAYS,
    MEETINGS,
}
