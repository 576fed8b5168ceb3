namespace Server;

/// <summary>What a new player starts with, and the rules for accounts that only the server uses.</summary>
[Table("players")]
public sealed record PlayerRules
{
    public required NewPlayer NewPlayer { get; init; }
    public required HeroUnlock HeroUnlock { get; init; }
    public required IReadOnlyList<string> CreatorCodes { get; init; }

    /// <summary>Seconds between a player's request to delete their account and its deletion.</summary>
    public required int DeletionWaits { get; init; }
}
