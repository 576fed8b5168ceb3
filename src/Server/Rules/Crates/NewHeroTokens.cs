namespace Server;

/// <summary>The fewest tokens that bring a new hero along.</summary>
public sealed record NewHeroTokens(int Fewest);
