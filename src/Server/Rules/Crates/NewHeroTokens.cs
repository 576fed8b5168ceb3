namespace Server;

/// <summary>The smallest number of tokens with which a new hero comes.</summary>
public sealed record NewHeroTokens(int Fewest);
