namespace Protocol.Rooms;

/// <summary>Where the maze run stands.</summary>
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
