namespace Protocol.Rooms;

/// <summary>Who or what caused a kill.</summary>
public enum KillReason : byte
{
    NONE,
    BYSELF,
    BYTIME,
    BYWINNER,
    BYDEVIL,
}
