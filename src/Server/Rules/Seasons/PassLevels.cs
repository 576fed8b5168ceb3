namespace Server;

/// <summary>The levels of the pass.</summary>
public sealed record PassLevels(IReadOnlyList<PassLevel> Lvls);
