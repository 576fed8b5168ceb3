namespace Rules;

/// <summary>Up to which place a royale counts as won or drawn.</summary>
public sealed record PlacesAsResult(int AsWinUpTo, int AsDrawUpTo);
