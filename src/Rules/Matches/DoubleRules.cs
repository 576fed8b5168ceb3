namespace Rules;

/// <summary>Items of which players get the same amount again for watching a video ad after the match.</summary>
public sealed record DoubleRules(IReadOnlyList<string> Items);
