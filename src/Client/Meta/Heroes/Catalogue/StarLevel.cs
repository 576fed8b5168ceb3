namespace Client;

/// <summary>A hero's level, either as it is or as a number of stars within a tier.</summary>
/// <param name="currentStars">The level, or the number of stars within the tier.</param>
/// <param name="level">The level, or the number of the tier.</param>
/// <param name="maxStars">Number of levels in a tier.</param>
public record struct StarLevel(int currentStars, int level, int maxStars);
