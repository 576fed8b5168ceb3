namespace Server;

/// <summary>Which crates players win, how long they take to unlock and how their contents are drawn.</summary>
[Table("crates")]
public sealed record CrateRules
{
    /// <summary>Number of crates that can be unlocked at the same time.</summary>
    public required int UnlockAtOnce { get; init; }
    public required IReadOnlyDictionary<string, CrateContents> Contents { get; init; }

    /// <summary>Weights by which the cards of a crate are divided among its heroes, by their rarity.</summary>
    public required IReadOnlyDictionary<string, double> StackWeight { get; init; }

    /// <summary>Weight for drawing a hero whom the player doesn't have yet.</summary>
    public required double NewHeroWeight { get; init; }

    /// <summary>Weight for drawing a hero whom the player has, but not at the top level.</summary>
    public required double KnownHeroWeight { get; init; }

    /// <summary>Weight for drawing a hero whom the player has at the top level.</summary>
    public required double MaxedHeroWeight { get; init; }

    /// <summary>
    /// Number of crates without a new hero after which the next crate surely contains one. It depends on the rarity of the next locked hero.
    /// </summary>
    public required IReadOnlyDictionary<string, int> NewHeroAfterCrates { get; init; }
    public required NewHeroTokens NewHeroTokens { get; init; }

    /// <summary>Gold for each token that a hero no longer needs, by rarity.</summary>
    public required IReadOnlyDictionary<string, int> MaxedTokensAsGold { get; init; }
    public required IReadOnlyList<FirstCrate> First { get; init; }

    /// <summary>The crates that follow after the first ones, again and again.</summary>
    public required IReadOnlyList<string> Cycle { get; init; }

    /// <summary>Number of rounds of the cycle from one iconic crate to the next. An iconic crate replaces the last one of its round.</summary>
    public required int IconicEvery { get; init; }
    public required SpeedUpRules SpeedUp { get; init; }
}
