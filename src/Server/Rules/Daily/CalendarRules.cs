namespace Server;

/// <summary>A present for each day; after the last one it begins again.</summary>
/// <param name="Doubling">What a clip gives once more.</param>
[Table("calendar")]
public sealed record CalendarRules(int OpenFor, IReadOnlyList<string> Doubling, IReadOnlyList<Goods> Days);
