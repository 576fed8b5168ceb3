namespace Rules;

/// <summary>How the events of `rules/events` change the trophies that a match brings.</summary>
/// <param name="RushTrophies">Factor for the trophies won in a match with the "rush" rules.</param>
[Table("events")]
public sealed record EventStakes(IReadOnlyList<EventStakes.Event> Events, int RushTrophies)
{
    const string kRush = "rush";

    /// <param name="Rules">Name of the rules table that the event uses, or of a variant in such a table.</param>
    public sealed record Event(string Id, string Rules);

    /// <summary>Factor for the trophies won in a match with these rules.</summary>
    public int TrophyFactorFor(string? rules) => rules == kRush ? RushTrophies : 1;
}
