namespace Protocol.Rooms;

/// <summary>Who or what killed a player, or made them fail a round.</summary>
public enum KillReason : byte
{
    NONE,
    BYSELF,
    BYTIME,
    BYWINNER,
    BYDEVIL,
}
