namespace Server;

/// <summary>A hero, with its weapons, its upgrade tree and the token that pays for its levels.</summary>
public sealed record Hero(string Id, string Token, string Rarity, IReadOnlyList<string> Weapons, IReadOnlyDictionary<string, UpgradeNode> Tree);
