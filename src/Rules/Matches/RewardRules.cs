namespace Rules;

/// <summary>What matches pay.</summary>
[Table("rewards")]
public sealed record RewardRules
{
    /// <summary>Key of the entry in `Paid` for each mode, by the name of its `GameMode`.</summary>
    public required IReadOnlyDictionary<string, string> Modes { get; init; }

    public required IReadOnlyDictionary<string, MatchPay> Paid { get; init; }

    /// <summary>Seconds that a match must last to be paid. Defeats are exempt in modes with `PaysEarlyDefeat`.</summary>
    public required int ShortestPaid { get; init; }

    /// <summary>Items of which players get the same amount again for watching a video ad after the match.</summary>
    public required DoubleRules DoubleByClip { get; init; }

    /// <summary>Heading of the result screen under which each part of the reward appears.</summary>
    public required IReadOnlyDictionary<string, string> Categories { get; init; }

    public required IReadOnlyList<TrophyPay> Trophies { get; init; }

    /// <summary>Names of the modes in which trophies are won and lost.</summary>
    public required IReadOnlyList<string> TrophyModes { get; init; }

    /// <summary>Ranks that count as a win or as a draw when trophies are won and lost in a battle royale.</summary>
    public required PlacesAsResult RoyaleTrophiesByPlace { get; init; }
    public required FirstMatches FirstMatches { get; init; }

    /// <summary>Trophies that a match brings or costs a player who owns this many.</summary>
    public TrophyPay TrophiesFrom(int owned) => Trophies.Last(row => row.From <= Math.Max(0, owned));
}
