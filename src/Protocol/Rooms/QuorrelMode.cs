namespace Protocol.Rooms;

/// <summary>How many fight side by side.</summary>
public enum QuorrelMode
{
    SOLO,
    DUO,
    TEAM,
}
