namespace Client;

/// <summary>The player of a scene without a room.</summary>
public sealed record TrainingPlayerInfo(IPlayerHero playerHero, string PlayerId);
