namespace Rules;

/// <summary>One table: either by result or by place, and extras for each thing done.</summary>
public sealed record MatchPay
{
    public IReadOnlyDictionary<string, int> Gold { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Xp { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Points { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, int> Iq { get; init; } = new Dictionary<string, int>();
    public IReadOnlyDictionary<string, bool> Crate { get; init; } = new Dictionary<string, bool>();
    public IReadOnlyList<PlacePay> ByPlace { get; init; } = [];

    /// <summary>For so many places `ByPlace` is written; 0: it holds as it stands, however many there are.</summary>
    public int OfPlaces { get; init; }

    /// <summary>Seconds. Who has not won is paid his share of them: it must never pay to lose at once and try again.</summary>
    public double InFullAfter { get; init; }

    /// <summary>Also who is out after a few seconds has played to his end.</summary>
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
