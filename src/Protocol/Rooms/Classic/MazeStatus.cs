namespace Protocol.Rooms;

/// <summary>Status of the maze race.</summary>
public enum MazeStatus : byte
{
    NONE,
    STARTING,
    IN_MAZE,
    IN_MAZE_EJECTION,
    IN_COOLDOWN,
    AVAILABLE,
    DISABLED,
}
