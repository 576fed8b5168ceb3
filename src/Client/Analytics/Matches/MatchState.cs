namespace Tarsel.Analytics;

/// <summary>State of the current or last match for the player.</summary>
public enum MatchState { eNone, eInProgress, eWon, eLost, eAbandoned, eDraw }
