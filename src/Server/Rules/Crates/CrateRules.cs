namespace Server;

/// <summary>Which crates players win, how long they take to unlock and how their contents are drawn.</summary>
[Table("crates")]
public sealed record CrateRules
{
    public required int UnlockAtOnce { get; init; }
    public required IReadOnlyDictionary<string, CrateContents> Contents { get; init; }
    public required IReadOnlyDictionary<string, double> StackWeight { get; init; }
    public required double NewHeroWeight { get; init; }
    public required double KnownHeroWeight { get; init; }
    public required double MaxedHeroWeight { get; init; }
    public required IReadOnlyDictionary<string, int> NewHeroAfterCrates { get; init; }
    public required NewHeroTokens NewHeroTokens { get; init; }
    public required IReadOnlyDictionary<string, int> MaxedTokensAsGold { get; init; }
    public required IReadOnlyList<FirstCrate> First { get; init; }
    public required IReadOnlyList<string> Cycle { get; init; }
    public required int IconicEvery { get; init; }
    public required SpeedUpRules SpeedUp { get; init; }
}
