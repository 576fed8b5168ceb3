namespace Server;

/// <summary>What a player reads on his desktop when a friend wants something of him, by the kind of the push.</summary>
/// <param name="MostPerMinute">From one player to one other.</param>
[Table("pushes")]
public sealed record PushRules(int MostPerMinute, IReadOnlyDictionary<string, PushWords> Words);
