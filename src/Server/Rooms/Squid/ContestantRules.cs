namespace Server.Rooms.Squid;

/// <summary>What only the server knows of `rules/rounds`: how its bots play. Seconds; two numbers are a range.</summary>
[Table("rounds")]
public sealed record ContestantRules(ContestantRules.BotRules Bots)
{
    /// <param name="Hurry">Share of their time that they take when only they are left.</param>
    public sealed record BotRules(double Hurry, DollRules Doll, GlassRules Glass, CandyRules Candy, RopeRules Rope, MarbleRules Marbles);

    /// <param name="StopsLate">Chance at every look.</param>
    /// <param name="Speed">Share of what tapping can reach.</param>
    /// <param name="Starts">How long after the song's first note.</param>
    public sealed record DollRules(double StopsLate, double[] Speed, double[] Starts);

    /// <param name="Starts">When he steps up to the bridge.</param>
    /// <param name="Waits">Before an unknown pair.</param>
    /// <param name="Follows">Before a known one.</param>
    /// <param name="Remembers">Chance to remember what was seen.</param>
    public sealed record GlassRules(double[] Starts, double[] Waits, double[] Follows, double Remembers);

    /// <param name="Fails">Share of those who crack it.</param>
    public sealed record CandyRules(double Fails, double[] Seconds);

    /// <param name="Taps">A second.</param>
    /// <param name="Tires">Taps a second that a team loses for each unit that it has been pulled, where only bots are left.</param>
    public sealed record RopeRules(double[] Taps, double Tires);

    /// <param name="Error">How far beside the flag.</param>
    public sealed record MarbleRules(double[] Error, double[] Thinks);
}
