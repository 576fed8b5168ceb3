using Protocol.Rooms;

namespace Server.Rooms.Squid;

/// <summary>The numbers of the rounds, for the playground and the island alike: seconds and world units; two numbers are a range.</summary>
/// <param name="Falls">So long those who are out are seen to fall before the cut scene.</param>
/// <param name="Overlay">So long a program shows its player that he is out.</param>
/// <param name="Hurry">Share of their time that bots take when only they are left.</param>
[Table("rounds")]
public sealed record RoundRules(double Falls, double CutScene, double Overlay, double Hurry, RoundRules.DollRules Doll, RoundRules.GlassRules Glass,
    RoundRules.CandyRules Candy, RoundRules.RopeRules Rope, RoundRules.MarbleRules Marbles)
{
    /// <param name="Sing">The lengths of its songs.</param>
    /// <param name="Step">Way of one tap.</param>
    /// <param name="MoveAllowed">So far one may still slide while it looks.</param>
    /// <param name="Songs">Of each length.</param>
    public sealed record DollRules(double Seconds, double[] Sing, double Turn, double[] Scan, float Step, float MoveAllowed, int Songs, DollBots Bots);

    /// <param name="StopsLate">Chance at every look.</param>
    /// <param name="Speed">Share of what tapping can reach.</param>
    /// <param name="Starts">How long after the song's first note.</param>
    public sealed record DollBots(double StopsLate, double[] Speed, double[] Starts);

    /// <param name="Spared">So many can get across whatever happens: in all other rows the weak pane is missing from the start.</param>
    /// <param name="Least">Rows that stay a riddle however few play.</param>
    /// <param name="Climbs">Until somebody who fell and may try again is back before the bridge.</param>
    public sealed record GlassRules(double Seconds, int Spared, int Least, double Jump, double Climbs, GlassBots Bots);

    /// <param name="Starts">When he steps up to the bridge.</param>
    /// <param name="Waits">Before an unknown pair.</param>
    /// <param name="Follows">Before a known one.</param>
    /// <param name="Remembers">Chance to remember what was seen.</param>
    public sealed record GlassBots(double[] Starts, double[] Waits, double[] Follows, double Remembers);

    /// <param name="Least">Nobody can be faster.</param>
    /// <param name="Shapes">How often each is dealt.</param>
    public sealed record CandyRules(double Seconds, double Least, Dictionary<HoneycombShape, int> Shapes, CandyBots Bots);

    /// <param name="Fails">Share of those who crack it.</param>
    public sealed record CandyBots(double Fails, double[] Seconds);

    /// <param name="Pull">Units a second for one tap a second more than the others.</param>
    /// <param name="FreezeAt">Percent of the time left.</param>
    /// <param name="Send">How often the rope's place is told.</param>
    public sealed record RopeRules(double Seconds, double CutScene, double FlagAt, double Pull, double MostTaps, double[] FreezeAt, double Freeze,
        double Send, RopeBots Bots);

    /// <param name="Taps">A second.</param>
    public sealed record RopeBots(double[] Taps);

    /// <param name="Walk">Before each throw, until one can aim.</param>
    /// <param name="Land">From the throw until it counts.</param>
    /// <param name="Cheers">The winner, before the loser is out.</param>
    public sealed record MarbleRules(double Seconds, int Tries, double[] Target, double Walk, double Turn, double Land, double Next, double Cheers,
        double[] Force, double[] Angle, MarbleBots Bots);

    /// <param name="Error">How far beside the flag.</param>
    public sealed record MarbleBots(double[] Error, double[] Thinks);
}
