namespace Server;

/// <summary>What comes along with a hero: `{hero}` is its id, `{n}` its number.</summary>
public sealed record HeroUnlock(IReadOnlyList<string> Unlocks, IReadOnlyList<string> Owns);
