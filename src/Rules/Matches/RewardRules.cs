namespace Rules;

/// <summary>What matches pay.</summary>
[Table("rewards")]
public sealed record RewardRules
{
    /// <summary>Which table of `Paid` belongs to a mode, by the name of its `GameMode`.</summary>
    public required IReadOnlyDictionary<string, string> Modes { get; init; }

    public required IReadOnlyDictionary<string, MatchPay> Paid { get; init; }

    /// <summary>Seconds; what ends sooner was no match.</summary>
    public required int ShortestPaid { get; init; }

    public required DoubleRules DoubleByClip { get; init; }

    /// <summary>Under which heading of the result screen each part appears.</summary>
    public required IReadOnlyDictionary<string, string> Categories { get; init; }

    public required IReadOnlyList<TrophyPay> Trophies { get; init; }

    /// <summary>The modes that bring trophies.</summary>
    public required IReadOnlyList<string> TrophyModes { get; init; }
    public required PlacesAsResult RoyaleTrophiesByPlace { get; init; }
    public required FirstMatches FirstMatches { get; init; }

    /// <summary>What a match brings or costs somebody who has so many.</summary>
    public TrophyPay TrophiesFrom(int owned) => Trophies.Last(row => row.From <= Math.Max(0, owned));
}
