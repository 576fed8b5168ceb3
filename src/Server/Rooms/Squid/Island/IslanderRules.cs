namespace Server.Rooms.Squid.Island;

/// <summary>How bots play on the island, from `rules/island`. Only the server reads this. Times are in seconds, and two numbers are a range.</summary>
[Table("island")]
public sealed record IslanderRules(IslanderRules.BotRules Bots)
{
    /// <param name="Begins">Time before a bot starts to work.</param>
    /// <param name="Task">Time that a bot needs for a mini-game.</param>
    /// <param name="Item">Time from one item to the next, in addition to the walk.</param>
    /// <param name="Buzzer">Time that a bot stands at the buzzer before pressing it.</param>
    /// <param name="Patience">Time for which bots leave the buzzer to the players of their squad.</param>
    /// <param name="Idle">Time after which bots no longer wait for a player who does nothing.</param>
    /// <param name="Votes">Time before a bot votes. It then still waits for the players of its squad.</param>
    /// <param name="Agrees">Probability that a bot votes like a player of its squad.</param>
    /// <param name="Doll">
    /// How bots play the round with the doll. `Candy` and `Rope` are for two other rounds. All three replace the numbers of the playground: here, the bots
    /// differ more, so that one good player can't win a round for a whole squad.
    /// </param>
    public sealed record BotRules(double[] Begins, double[] Task, double[] Item, double[] Buzzer, double Patience, double Idle, double[] Votes, double Agrees,
        ContestantRules.DollRules Doll, ContestantRules.CandyRules Candy, ContestantRules.RopeRules Rope);
}
