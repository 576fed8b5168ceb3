namespace Protocol.Rooms;

/// <summary>Whether a player plays, has finished, has left or watches.</summary>
public enum PlayerInGameStatus : byte
{
    NONE,
    IN_GAME,
    IN_GAME_END,
    LEFT,
    SPECTATING,
}
