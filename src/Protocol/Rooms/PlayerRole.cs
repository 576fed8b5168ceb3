namespace Protocol.Rooms;

/// <summary>The side of a player in a classic room.</summary>
public enum PlayerRole : byte
{
    NONE,
    PUMBLE,
    DEVIL,
    GHOST,
}
