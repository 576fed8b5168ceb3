namespace Tarsel.Analytics;

/// <summary>The part that the player has in his match, as events tell it.</summary>
public enum PlayerRole { eNone, eCrewMate, eImposter, eSpectator }
