namespace Rules;

/// <summary>Rules of a match in the playground. Times are in seconds.</summary>
/// <param name="Status">
/// Time that each status lasts, by its name. Two entries aren't statuses: "load" is the longest wait for clients that are still loading, and "last" is how long
/// the result of the last game is shown.
/// </param>
/// <param name="Watched">Shorter times for when all players are out and only bots still play.</param>
/// <param name="Order">The games in their order: the name of the `SquidGameType`, and how many players can stay in after the game.</param>
[Table("playground")]
public sealed record PlaygroundRules(WalkRules Walk, Dictionary<string, double> Status, Dictionary<string, double> Watched,
    List<PlaygroundRules.Game> Order)
{
    public sealed record Game(string Round, int Stay);
}
