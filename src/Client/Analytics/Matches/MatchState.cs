namespace Tarsel.Analytics;

/// <summary>How the current or last match stands for the player.</summary>
public enum MatchState { eNone, eInProgress, eWon, eLost, eAbandoned, eDraw }
