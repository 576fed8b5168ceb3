namespace Server;

/// <summary>What matches pay.</summary>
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

/// <summary>One table: either by result or by place, and extras for each thing done.</summary>
public sealed record MatchPay
{
    public IReadOnlyDictionary<string, int> Gold { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Xp { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Points { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Iq { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, bool> Crate { get; init; } = new Dictionary<string, bool>();
    public IReadOnlyList<PlacePay> ByPlace { get; init; } = [];
    public ExtraPay? PerKill { get; init; }
    public ExtraPay? PerAssist { get; init; }
    public ExtraPay? PerTask { get; init; }
    public ExtraPay? PerRound { get; init; }
    public ExtraPay? PerMinuteAlive { get; init; }
    public ExtraPay? Alive { get; init; }
    public ExtraPay? SabotageWin { get; init; }
    public ExtraPay? Mvp { get; init; }
}

/// <summary>What places up to `UpTo` get.</summary>
public sealed record PlacePay(int UpTo, int Gold, int Xp, int Points, bool Crate);

/// <summary>What one piece pays, and how many count at `Most`.</summary>
public sealed record ExtraPay(int Gold, int Xp)
{
    public int Most { get; init; } = 1;
}

/// <summary>A clip after the match pays these items once more, so many times a day.</summary>
public sealed record DoubleRules(IReadOnlyList<string> Items, int PerDay);

/// <summary>Trophies for each result, for players from `From` trophies on.</summary>
public sealed record TrophyPay(int From, int Win, int Draw, int Loss);

/// <summary>Up to which place a royale counts as won or drawn.</summary>
public sealed record PlacesAsResult(int AsWinUpTo, int AsDrawUpTo);

/// <summary>A warmer welcome for new players.</summary>
public sealed record FirstMatches(int CrateAlsoOnLoss, double GoldTimes, int GoldTimesFor);
