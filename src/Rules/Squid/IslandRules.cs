namespace Rules;

/// <summary>Rules of a match on the playground island, in seconds and world units.</summary>
/// <param name="Crowns">Number of crowns in a match. A squad wins with more than half of them.</param>
/// <param name="Status">Time that each status lasts, by its name. "load" is the longest wait for loading clients, "buzzer" the pause after a press.</param>
/// <param name="Winners">
/// Number of players who must pass for their squad to win a round before its time is up, as a share of the largest squad's size. Only used for rounds for
/// which <see cref="RoundKind.IsCounted"/> is true.
/// </param>
[Table("island")]
public sealed record IslandRules(WalkRules Walk, int Crowns, Dictionary<string, double> Status, ReachRules Reach, IslandRules.TaskRules Tasks,
    IslandRules.VoteRules Vote, double Winners)
{
    /// <param name="Sets">Ids of the mini-games of each squad. The squads swap them after each round.</param>
    /// <param name="Collect">Number of items to collect, by the task's id. The squad with the first of the `Sets` collects cookies, the other marbles.</param>
    /// <param name="Items">Number of items of each kind on the island.</param>
    public sealed record TaskRules(List<List<string>> Sets, Dictionary<string, int> Collect, int Items);

    /// <param name="Crown">Time added to the vote if pressing the buzzer brings a crown, so that everybody sees it.</param>
    /// <param name="AllIn">Time until the vote closes once everybody has voted.</param>
    public sealed record VoteRules(double Crown, double AllIn);
}
