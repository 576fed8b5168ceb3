namespace Client;

/// <summary>A hero's level, either as it is or as a number of stars within a tier.</summary>
public record struct StarLevel(int currentStars, int level, int maxStars);
