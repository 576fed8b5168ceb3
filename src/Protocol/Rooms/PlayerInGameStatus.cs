namespace Protocol.Rooms;

/// <summary>Tells whether a player is playing, has finished, has left or is a spectator.</summary>
public enum PlayerInGameStatus : byte
{
    NONE,
    IN_GAME,
    IN_GAME_END,
    LEFT,
    SPECTATING,
}
