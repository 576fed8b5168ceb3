namespace Server.Rooms.Squid.Island;

/// <summary>The plan of a match on the island: seconds and world units; two numbers are a range.</summary>
/// <param name="Crowns">That many are given out; more than half of them win.</param>
/// <param name="Status">How long each status lasts, by its name; "load" is the patience with slow programs, "buzzer" the moment after it was pressed.</param>
/// <param name="Winners">Share of a squad that has to get through a round for its crown.</param>
[Table("island")]
public sealed record IslandRules(IslandRules.WalkRules Walk, int Crowns, Dictionary<string, double> Status, IslandRules.ReachRules Reach,
    IslandRules.TaskRules Tasks, IslandRules.VoteRules Vote, double Winners, IslandRules.BotRules Bots)
{
    public sealed record WalkRules(float Speed);

    /// <param name="Delay">What a slow line adds.</param>
    public sealed record ReachRules(float Use, float Buzzer, float Item, float Delay);

    /// <param name="Sets">The little games of each squad; the squads change them from one round to the next.</param>
    /// <param name="Collect">How many things each task of the other kind needs, cookies first.</param>
    /// <param name="Items">So many of each kind lie about.</param>
    /// <param name="Least">Nobody can be faster.</param>
    public sealed record TaskRules(List<List<string>> Sets, Dictionary<string, int> Collect, int Items, double Least);

    /// <param name="Crown">Longer, so that all see the buzzer's crown fly.</param>
    /// <param name="AllIn">When everybody has voted.</param>
    public sealed record VoteRules(double Crown, double AllIn);

    /// <param name="Begins">Before a bot goes to work.</param>
    /// <param name="Task">At a little game.</param>
    /// <param name="Item">From one thing to the next, besides the way.</param>
    /// <param name="Patience">They leave the buzzer to the people of their squad for so long.</param>
    /// <param name="Idle">Whoever does nothing for so long is not waited for.</param>
    /// <param name="Agrees">Chance to vote as a person of the squad did.</param>
    public sealed record BotRules(double[] Begins, double[] Task, double[] Item, double[] Buzzer, double Patience, double Idle, double[] Votes, double Agrees);
}
