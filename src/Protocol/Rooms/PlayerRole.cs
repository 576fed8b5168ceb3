namespace Protocol.Rooms;

/// <summary>Role of a player in a classic room.</summary>
public enum PlayerRole : byte
{
    NONE,
    PUMBLE,
    DEVIL,
    GHOST,
}
