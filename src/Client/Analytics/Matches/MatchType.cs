namespace QZ.Core;

/// <summary>Against whom a match is played.</summary>
public enum MatchType { PVP, PVE, OstraEvent }
