namespace QZ.Core;

/// <summary>Kind of a match: against players, against the computer, or part of a game event.</summary>
public enum MatchType { PVP, PVE, OstraEvent }
