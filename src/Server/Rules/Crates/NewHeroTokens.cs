namespace Server;

/// <summary>The smallest number of tokens that a crate contains for a hero whom the player doesn't have yet.</summary>
public sealed record NewHeroTokens(int Fewest);
