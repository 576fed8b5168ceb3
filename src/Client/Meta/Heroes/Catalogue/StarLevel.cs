namespace Client;

/// <summary>A hero's level as stars: how many are lit, in which tier.</summary>
public record struct StarLevel(int currentStars, int level, int maxStars);
