namespace Rules;

/// <summary>
/// What a match pays: an amount by result ("win", "draw" or "loss") or by rank, and extras for what the player has done. `Points` are those of the season
/// pass.
/// </summary>
public sealed record MatchPay
{
    public IReadOnlyDictionary<string, int> Gold { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Xp { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Points { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Iq { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, bool> Crate { get; init; } = new Dictionary<string, bool>();
    public IReadOnlyList<PlacePay> ByPlace { get; init; } = [];

    /// <summary>Number of ranks for which `ByPlace` is written. Ranks in larger and smaller matches are scaled to it; 0 if they aren't scaled.</summary>
    public int OfPlaces { get; init; }

    /// <summary>Seconds of play after which even players who haven't won are paid in full. Before that, they get only a share.</summary>
    public double InFullAfter { get; init; }

    /// <summary>True if a defeat is paid however short the match was, since players can be eliminated within seconds.</summary>
    public bool PaysEarlyDefeat { get; init; }
    public ExtraPay? PerKill { get; init; }
    public ExtraPay? PerAssist { get; init; }
    public ExtraPay? PerTask { get; init; }
    public ExtraPay? PerRound { get; init; }
    public ExtraPay? PerMinuteAlive { get; init; }
    public ExtraPay? Alive { get; init; }
    public ExtraPay? SabotageWin { get; init; }
    public ExtraPay? Mvp { get; init; }
}
