namespace Server;

/// <summary>The season pass, with the free and golden rewards of its levels.</summary>
[Table("pass")]
public sealed record PassRules
{
    public required string Id { get; init; }
    public required string Title { get; init; }

    /// <summary>Length of a season, in seconds.</summary>
    public required int Lasts { get; init; }

    /// <summary>
    /// Length of the grace time after a season, in seconds. It is only sent to clients: the server itself lets players claim rewards later, too.
    /// </summary>
    public required int Grace { get; init; }

    public required string GoldenItem { get; init; }
    public required IReadOnlyList<PassStage> Stages { get; init; }
    public required PassLevels Levels { get; init; }

    /// <summary>Card packs of the pass, with the heroes whose tokens may be in them.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyList<string>> Cards { get; init; }

    /// <summary>Items that work only for a limited time.</summary>
    public required IReadOnlyDictionary<string, TimedItem> Timed { get; init; }
}
