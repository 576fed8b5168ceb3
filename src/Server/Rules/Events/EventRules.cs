namespace Server;

/// <summary>All events, and the lists on which players sign up for them.</summary>
/// <param name="OverFor">Days for which a repeating event shows its last run and the winner before it announces the next run.</param>
/// <param name="Points">Points that a match brings on the event's leaderboard, by its result.</param>
/// <param name="PeoplesPoints">Points that the least and the most eager bot get on the event's leaderboard in a day.</param>
[Table("events")]
public sealed record EventRules(
    IReadOnlyList<GameEvent> Events,
    IReadOnlyList<SignUpList> PreRegistration,
    int OverFor,
    IReadOnlyDictionary<string, int> Points,
    IReadOnlyList<double> PeoplesPoints);
