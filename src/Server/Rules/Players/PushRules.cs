namespace Server;

/// <summary>The texts of desktop notifications when a friend wants something of the player, by the kind of push.</summary>
/// <param name="MostPerMinute">Pushes per minute that one player can send to one other.</param>
[Table("pushes")]
public sealed record PushRules(int MostPerMinute, IReadOnlyDictionary<string, PushWords> Words);
