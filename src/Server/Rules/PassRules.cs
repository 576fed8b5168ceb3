namespace Server;

/// <summary>The season pass: its levels and what each one gives on the free and on the golden side.</summary>
public sealed record PassRules
{
    public required string Id { get; init; }
    public required string Title { get; init; }
    public required int Lasts { get; init; }

    /// <summary>How long rewards can still be taken after the end.</summary>
    public required int Grace { get; init; }

    public required string GoldenItem { get; init; }
    public required string SkipItem { get; init; }
    public required IReadOnlyList<PassStage> Stages { get; init; }
    public required PassLevels Levels { get; init; }

    /// <summary>Card packs of the pass and the heroes whose tokens may be in them.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyList<string>> Cards { get; init; }

    /// <summary>Items that work for a while, then are gone.</summary>
    public required IReadOnlyDictionary<string, TimedItem> Timed { get; init; }
}

/// <summary>A part of the season with missions of its own.</summary>
public sealed record PassStage(int No, int OpensAfter, string Tg);

/// <summary>The levels of the pass.</summary>
public sealed record PassLevels(IReadOnlyList<PassLevel> Lvls);

/// <summary>One level: its first point and its rewards, "0" free and "1" golden.</summary>
public sealed record PassLevel(int Lv, int Sp, IReadOnlyDictionary<string, IReadOnlyList<Goods>> Rwd);

/// <summary>How long an item works and how strongly.</summary>
public sealed record TimedItem(int Seconds, int Quantity);
