namespace Client;

/// <summary>Who plays in a scene without a room.</summary>
public sealed record TrainingPlayerInfo(IPlayerHero playerHero, string PlayerId);
