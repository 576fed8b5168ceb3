namespace Server.Rooms.Squid;

/// <summary>The numbers of the rounds, for the playground and the island alike: seconds and world units; two numbers are a range.</summary>
/// <param name="Falls">So long those who are out are seen to fall before the cut scene.</param>
/// <param name="Overlay">So long a program shows its player that he is out.</param>
/// <param name="Hurry">Share of their time that bots take when only they are left.</param>
[Table("rounds")]
public sealed record RoundRules(double Falls, double CutScene, double Overlay, double Hurry, RoundRules.DollRules Doll)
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
}
