namespace Server;

/// <summary>The season pass: its levels and what each one gives on the free and on the golden side.</summary>
[Table("pass")]
public sealed record PassRules
{
    public required string Id { get; init; }
    public required string Title { get; init; }
    public required int Lasts { get; init; }

    /// <summary>How long rewards can still be taken after the end.</summary>
    public required int Grace { get; init; }

    public required string GoldenItem { get; init; }
    public required IReadOnlyList<PassStage> Stages { get; init; }
    public required PassLevels Levels { get; init; }

    /// <summary>Card packs of the pass and the heroes whose tokens may be in them.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyList<string>> Cards { get; init; }

    /// <summary>Items that work for a while, then are gone.</summary>
    public required IReadOnlyDictionary<string, TimedItem> Timed { get; init; }
}
