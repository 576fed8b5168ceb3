namespace Server;

/// <summary>What matches pay.</summary>
[Table("rewards")]
public sealed record RewardRules
{
    /// <summary>Which table of `Paid` belongs to a mode.</summary>
    public required IReadOnlyDictionary<string, string> Modes { get; init; }

    public required IReadOnlyDictionary<string, MatchPay> Paid { get; init; }

    /// <summary>Seconds; what ends sooner was no match.</summary>
    public required int ShortestPaid { get; init; }

    public required DoubleRules DoubleByClip { get; init; }

    /// <summary>Under which heading of the result screen each part appears.</summary>
    public required IReadOnlyDictionary<string, string> Categories { get; init; }

    public required IReadOnlyList<TrophyPay> Trophies { get; init; }
    public required IReadOnlyList<int> TrophyModes { get; init; }
    public required PlacesAsResult RoyaleTrophiesByPlace { get; init; }
    public required FirstMatches FirstMatches { get; init; }
}
