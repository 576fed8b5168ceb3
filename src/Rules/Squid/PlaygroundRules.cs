namespace Rules;

/// <summary>The plan of a match in the playground.</summary>
/// <param name="Status">How long each status lasts, by its name; "load" is the patience with slow programs, "last" the result of the last game.</param>
/// <param name="Watched">The same where nobody but bots is still in: the others wait for the end.</param>
/// <param name="Order">The games, by the names of their `SquidGameType`, with the number of those who may stay in.</param>
[Table("playground")]
public sealed record PlaygroundRules(WalkRules Walk, Dictionary<string, double> Status, Dictionary<string, double> Watched,
    List<PlaygroundRules.Game> Order)
{
    public sealed record Game(string Round, int Stay);
}
