namespace Protocol.Rooms;

/// <summary>How a player of a classic room died.</summary>
public enum DeadReason : byte
{
    NONE = 0,
    KILLED = 10,
    EJECTED = 11,
    DISCONNECTED = 15,
}
