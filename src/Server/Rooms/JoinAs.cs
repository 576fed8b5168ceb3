namespace Server.Rooms;

/// <summary>What somebody wants to be in a room.</summary>
public enum JoinAs : byte
{
    None,
    PlayerOnly,
    SpectatorOnly,
    PlayerThenSpectator,
}
