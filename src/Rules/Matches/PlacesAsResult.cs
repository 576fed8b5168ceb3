namespace Rules;

/// <summary>Last ranks with which a battle royale counts as won, or as a draw.</summary>
public sealed record PlacesAsResult(int AsWinUpTo, int AsDrawUpTo);
