namespace Protocol.Rooms;

/// <summary>What the doll does in the game "red light, green light". Players must stand still while it scans.</summary>
public enum DollStatus : byte
{
    NONE,
    SINGING,
    TURN_TO_SCAN,
    SCANNING,
    TURN_TO_SING,
}
