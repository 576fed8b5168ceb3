namespace Rules;

/// <summary>A clip after the match pays these items once more.</summary>
public sealed record DoubleRules(IReadOnlyList<string> Items);
