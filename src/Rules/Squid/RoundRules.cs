namespace Rules;

/// <summary>The rounds of playground and island alike: seconds and world units; two numbers are a range.</summary>
/// <param name="Kinds">By the names of their `SquidGameType`.</param>
/// <param name="Falls">So long those who are out are seen to fall before the cut scene.</param>
/// <param name="Overlay">So long a program shows its player that he is out.</param>
[Table("rounds")]
public sealed record RoundRules(Dictionary<string, RoundKind> Kinds, double Falls, double CutScene, double Overlay, RoundRules.DollRules Doll,
    RoundRules.GlassRules Glass, RoundRules.CandyRules Candy, RoundRules.RopeRules Rope, RoundRules.MarbleRules Marbles)
{
    /// <param name="Sing">The lengths of its songs.</param>
    /// <param name="Step">Way of one tap.</param>
    /// <param name="MoveAllowed">So far one may still slide while it looks.</param>
    /// <param name="ThrownBack">What it costs to be seen moving where that puts nobody out.</param>
    /// <param name="Songs">Of each length.</param>
    /// <param name="WarnsNewcomers">In so many playgrounds of his a human is only warned when it first sees him move.</param>
    public sealed record DollRules(double[] Sing, double Turn, double[] Scan, float Step, float MoveAllowed, float ThrownBack, int Songs, int WarnsNewcomers);

    /// <param name="Spared">There is a riddle for each player but so many; in all other rows the weak pane is missing from the start.</param>
    /// <param name="Least">Rows that stay a riddle however few play.</param>
    /// <param name="LeftBehind">Share of the players who don't get across: they fall, or come too late.</param>
    /// <param name="Climbs">Until somebody who fell and may try again is back before the bridge.</param>
    public sealed record GlassRules(int Spared, int Least, double LeftBehind, float Jump, float Climbs);

    /// <param name="Choice">Longer than before other rounds: one reads what to do, and chooses a tin.</param>
    /// <param name="Least">Nobody can be faster.</param>
    /// <param name="Shapes">How often each is dealt.</param>
    public sealed record CandyRules(double Choice, double Least, Dictionary<string, int> Shapes);

    /// <param name="Pull">Units a second for one tap a second more than the others.</param>
    /// <param name="MostTaps">A second, that a program counts.</param>
    /// <param name="MostBelieved">A second: no hand finds more of the right buttons.</param>
    /// <param name="FreezeAt">Percent of the time left at which both teams have to hold still.</param>
    /// <param name="Send">How often the rope's place is told.</param>
    /// <param name="Apart">From one who pulls to the next.</param>
    public sealed record RopeRules(double CutScene, double FlagAt, double Pull, int MostTaps, int MostBelieved, int[] FreezeAt, float Freeze, double Send,
        float Apart);

    /// <param name="Walk">Before each throw, until one can aim.</param>
    /// <param name="Turn">So long one may aim.</param>
    /// <param name="Land">From the throw until it counts.</param>
    /// <param name="Cheers">The winner, before the loser is out.</param>
    public sealed record MarbleRules(int Tries, double[] Target, float Walk, float Turn, double Land, double Next, float Cheers, float[] Force, float[] Angle);
}
