namespace Server;

/// <summary>All events and the lists to sign up on.</summary>
/// <param name="RushTrophies">How many times the trophies a match of the "rush" rules brings.</param>
[Table("events")]
public sealed record EventRules(IReadOnlyList<GameEvent> Events, IReadOnlyList<SignUpList> PreRegistration, int RushTrophies);
