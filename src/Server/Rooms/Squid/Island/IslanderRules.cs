namespace Server.Rooms.Squid.Island;

/// <summary>What only the server knows of `rules/island`: how its bots play. Seconds; two numbers are a range.</summary>
[Table("island")]
public sealed record IslanderRules(IslanderRules.BotRules Bots)
{
    /// <param name="Begins">Before a bot goes to work.</param>
    /// <param name="Task">At a little game.</param>
    /// <param name="Item">From one thing to the next, besides the way.</param>
    /// <param name="Patience">They leave the buzzer to the people of their squad for so long.</param>
    /// <param name="Idle">Whoever does nothing for so long is not waited for.</param>
    /// <param name="Agrees">Chance to vote as a person of the squad did.</param>
    /// <param name="Doll">In these three rounds they differ more than in the playground: one good player must not settle them for his squad.</param>
    public sealed record BotRules(double[] Begins, double[] Task, double[] Item, double[] Buzzer, double Patience, double Idle, double[] Votes, double Agrees,
        ContestantRules.DollRules Doll, ContestantRules.CandyRules Candy, ContestantRules.RopeRules Rope);
}
