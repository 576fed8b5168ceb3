namespace Tarsel.Analytics;

/// <summary>How a match ended, as it is counted.</summary>
public enum MatchStatus { Won, Lost, Abandoned, Draw }
