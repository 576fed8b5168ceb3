namespace Tarsel.Analytics;

/// <summary>Role of the player in the match, as logged in events.</summary>
public enum PlayerRole { eNone, eCrewMate, eImposter, eSpectator }
