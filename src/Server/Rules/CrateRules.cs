namespace Server;

/// <summary>Which crates are won, how long they stay shut and what is in them.</summary>
public sealed record CrateRules
{
    public required int Slots { get; init; }
    public required int UnlockAtOnce { get; init; }
    public required IReadOnlyDictionary<string, CrateContents> Contents { get; init; }
    public required IReadOnlyDictionary<string, double> StackWeight { get; init; }
    public required IReadOnlyDictionary<string, IReadOnlyList<string>> HeroesByShare { get; init; }
    public required double NewHeroWeight { get; init; }
    public required double KnownHeroWeight { get; init; }
    public required double MaxedHeroWeight { get; init; }
    public required IReadOnlyDictionary<string, int> NewHeroAfterCrates { get; init; }
    public required NewHeroTokens NewHeroTokens { get; init; }
    public required IReadOnlyDictionary<string, int> MaxedTokensAsGold { get; init; }
    public required IReadOnlyList<string> ExtraItems { get; init; }
    public required IReadOnlyList<FirstCrate> First { get; init; }
    public required IReadOnlyList<string> Cycle { get; init; }
    public required int IconicEvery { get; init; }
    public required SpeedUpRules SpeedUp { get; init; }
}

/// <summary>What a kind of crate holds; `Cards` hero tokens in `Stacks` piles.</summary>
public sealed record CrateContents(
    int UnlockSeconds,
    int Gold,
    int Gems,
    int Cards,
    int Stacks,
    IReadOnlyDictionary<string, double> Shares,
    IReadOnlyDictionary<string, int> Guaranteed,
    double ExtraItemChance);

/// <summary>One of the crates that every player gets first, with fixed contents.</summary>
public sealed record FirstCrate(string Crate, int Seconds, bool Free, IReadOnlyList<Goods> Rewards);

/// <summary>The fewest tokens that bring a new hero along.</summary>
public sealed record NewHeroTokens(int Fewest);

/// <summary>What shortens the wait for a crate.</summary>
public sealed record SpeedUpRules(string GemItem, string AdItem, int AdsPerUnlock);
