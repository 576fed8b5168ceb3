namespace Server;

/// <summary>A hero with his token, his weapons and the steps of his tree.</summary>
public sealed record Hero(string Id, string Token, string Rarity, IReadOnlyList<string> Weapons, IReadOnlyDictionary<string, UpgradeNode> Tree);
