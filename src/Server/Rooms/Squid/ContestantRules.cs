namespace Server.Rooms.Squid;

/// <summary>How bots play the rounds, from `rules/rounds`. Only the server reads this. Times are in seconds, and two numbers are a range.</summary>
[Table("rounds")]
public sealed record ContestantRules(ContestantRules.BotRules Bots)
{
    /// <param name="Hurry">
    /// Factor for the time that bots take once no player is playing any more. If it is below 1, the playground also shortens its pauses while only bots are
    /// still in.
    /// </param>
    public sealed record BotRules(double Hurry, DollRules Doll, GlassRules Glass, CandyRules Candy, RopeRules Rope, MarbleRules Marbles);

    /// <param name="StopsLate">Probability that a bot stops too late, each time the doll turns round.</param>
    /// <param name="Speed">Share of the speed that players can reach by tapping.</param>
    /// <param name="Starts">Time from the first note of the song until a bot runs.</param>
    public sealed record DollRules(double StopsLate, double[] Speed, double[] Starts);

    /// <param name="Starts">Time until a bot steps up to the bridge.</param>
    /// <param name="Waits">Time before a pair of panes that the bot doesn't know.</param>
    /// <param name="Follows">Time before a pair of panes that the bot knows.</param>
    /// <param name="Remembers">Probability that a bot remembers what it has seen.</param>
    public sealed record GlassRules(double[] Starts, double[] Waits, double[] Follows, double Remembers);

    /// <param name="Fails">Probability that a bot cracks its biscuit.</param>
    public sealed record CandyRules(double Fails, double[] Seconds);

    /// <param name="Taps">Taps per second.</param>
    /// <param name="Tires">Taps per second that a team loses for each unit that the rope has been pulled against it, once only bots are left.</param>
    public sealed record RopeRules(double[] Taps, double Tires);

    /// <param name="Error">Distance by which a throw misses the flag.</param>
    public sealed record MarbleRules(double[] Error, double[] Thinks);
}
