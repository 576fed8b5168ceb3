namespace Server;

/// <summary>A clip after the match pays these items once more, so many times a day.</summary>
public sealed record DoubleRules(IReadOnlyList<string> Items, int PerDay);
