namespace Protocol.Rooms;

/// <summary>Direction in which a figure of a classic room looks.</summary>
public enum Direction
{
    NONE,
    TOP,
    DOWN,
    LEFT,
    RIGHT,
}
