namespace Protocol.Rooms;

/// <summary>How far a marble throw is.</summary>
public enum TurnState : byte
{
    NONE,
    START,
    THROWN,
    LANDED,
}
