namespace Protocol.Rooms;

/// <summary>Progress of a marble throw.</summary>
public enum TurnState : byte
{
    NONE,
    START,
    THROWN,
    LANDED,
}
