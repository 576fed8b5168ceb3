namespace Tarsel.Analytics;

/// <summary>As what the player saw the end of his match.</summary>
public enum PlayerMatchEndRole { eNone, eAlivePlayer, eGhostPlayer, eSpectator }
