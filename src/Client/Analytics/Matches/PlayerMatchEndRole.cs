namespace Tarsel.Analytics;

/// <summary>Role in which the player saw the end of the match.</summary>
public enum PlayerMatchEndRole { eNone, eAlivePlayer, eGhostPlayer, eSpectator }
