namespace Rules;

/// <summary>What the events of `rules/events` do to the trophies of a match.</summary>
/// <param name="RushTrophies">How many times as many a match of the "rush" rules brings.</param>
[Table("events")]
public sealed record EventStakes(IReadOnlyList<EventStakes.Event> Events, int RushTrophies)
{
    const string kRush = "rush";

    /// <param name="Rules">The table of its mode, or the variant of one.</param>
    public sealed record Event(string Id, string Rules);

    /// <summary>How many times the trophies of a match by these rules count.</summary>
    public int TrophiesTimes(string? rules) => rules == kRush ? RushTrophies : 1;
}
