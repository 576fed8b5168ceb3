namespace Server;

/// <summary>All events and the lists to sign up on.</summary>
/// <param name="OverFor">So many days an event that is over is still listed, with its winner.</param>
/// <param name="Points">What a match counts on the event's board, by its result.</param>
/// <param name="PeoplesPoints">What the laziest and the keenest of the game's people get there in a day.</param>
[Table("events")]
public sealed record EventRules(
    IReadOnlyList<GameEvent> Events,
    IReadOnlyList<SignUpList> PreRegistration,
    int OverFor,
    IReadOnlyDictionary<string, int> Points,
    IReadOnlyList<double> PeoplesPoints);
