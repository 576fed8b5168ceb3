namespace Tarsel.Analytics;

/// <summary>How a match ended. Each status has its own counter.</summary>
public enum MatchStatus { Won, Lost, Abandoned, Draw }
