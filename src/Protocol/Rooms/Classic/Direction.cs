namespace Protocol.Rooms;

/// <summary>Where a figure of a classic room looks.</summary>
public enum Direction
{
    NONE,
    TOP,
    DOWN,
    LEFT,
    RIGHT,
}
