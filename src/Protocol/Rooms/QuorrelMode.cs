namespace Protocol.Rooms;

/// <summary>Size of the squads in a fight.</summary>
public enum QuorrelMode
{
    SOLO,
    DUO,
    TEAM,
}
