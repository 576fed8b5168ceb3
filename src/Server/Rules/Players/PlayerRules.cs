namespace Server;

/// <summary>What a new player starts with, and what only the server knows of the rules that hold for every account.</summary>
[Table("players")]
public sealed record PlayerRules
{
    public required NewPlayer NewPlayer { get; init; }
    public required HeroUnlock HeroUnlock { get; init; }
    public required IReadOnlyList<string> CreatorCodes { get; init; }

    /// <summary>Seconds between asking for an account's deletion and its end.</summary>
    public required int DeletionWaits { get; init; }
}
