namespace Server;

/// <summary>The items that come with a new hero. `{hero}` stands for its id, `{n}` for its number.</summary>
public sealed record HeroUnlock(IReadOnlyList<string> Unlocks, IReadOnlyList<string> Owns);
