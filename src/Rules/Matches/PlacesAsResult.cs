namespace Rules;

/// <summary>Last ranks that bring the trophies of a win, or of a draw, in a battle royale.</summary>
public sealed record PlacesAsResult(int AsWinUpTo, int AsDrawUpTo);
