namespace Protocol.Rooms;

/// <summary>What the doll of the Playground does. Players must stand still while it scans.</summary>
public enum DollStatus : byte
{
    NONE,
    SINGING,
    TURN_TO_SCAN,
    SCANNING,
    TURN_TO_SING,
}
