namespace Rules;

/// <summary>The plan of a match on the island: seconds and world units.</summary>
/// <param name="Crowns">That many are given out; more than half of them win.</param>
/// <param name="Status">How long each status lasts, by its name; "load" is the patience with slow programs, "buzzer" the moment after it was pressed.</param>
/// <param name="Winners">Share of a squad that has to get through a round for its crown.</param>
[Table("island")]
public sealed record IslandRules(WalkRules Walk, int Crowns, Dictionary<string, double> Status, ReachRules Reach, IslandRules.TaskRules Tasks,
    IslandRules.VoteRules Vote, double Winners)
{
    /// <param name="Sets">The little games of each squad; the squads change them from one round to the next.</param>
    /// <param name="Collect">How many things each task of the other kind needs, cookies first.</param>
    /// <param name="Items">So many of each kind lie about.</param>
    public sealed record TaskRules(List<List<string>> Sets, Dictionary<string, int> Collect, int Items);

    /// <param name="Crown">Longer, so that all see the buzzer's crown fly.</param>
    /// <param name="AllIn">When everybody has voted.</param>
    public sealed record VoteRules(double Crown, double AllIn);
}
