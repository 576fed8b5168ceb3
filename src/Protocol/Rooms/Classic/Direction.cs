namespace Protocol.Rooms;

/// <summary>Direction in which a player's figure looks.</summary>
public enum Direction
{
    NONE,
    TOP,
    DOWN,
    LEFT,
    RIGHT,
}
