namespace Server;

/// <summary>The texts of desktop notifications about other players, such as friend requests and invitations, by the kind of push.</summary>
/// <param name="MostPerMinute">Pushes per minute that a player can get from one friend, or from all strangers together.</param>
[Table("pushes")]
public sealed record PushRules(int MostPerMinute, IReadOnlyDictionary<string, PushWords> Words);
