namespace Rules;

/// <summary>Rules of the rounds in playground and island, in seconds and world units. Two numbers are a range.</summary>
/// <param name="Kinds">The rounds by the names of their `SquidGameType`.</param>
/// <param name="Falls">Time between the end of a round and its cut scene, for clients to show who has failed.</param>
/// <param name="Overlay">Time for which a client shows its player that they are out.</param>
[Table("rounds")]
public sealed record RoundRules(Dictionary<string, RoundKind> Kinds, double Falls, double CutScene, double Overlay, RoundRules.DollRules Doll,
    RoundRules.GlassRules Glass, RoundRules.CandyRules Candy, RoundRules.RopeRules Rope, RoundRules.MarbleRules Marbles)
{
    /// <param name="Sing">Lengths of the doll's songs.</param>
    /// <param name="Turn">Time that the doll takes to turn to the players, and to turn away again.</param>
    /// <param name="Scan">Time for which the doll looks at the players.</param>
    /// <param name="Step">Distance that one tap moves a player.</param>
    /// <param name="MoveAllowed">Distance that a player may still slide while the doll looks.</param>
    /// <param name="ThrownBack">Distance by which players are thrown back if the doll sees them move and they aren't eliminated for it.</param>
    /// <param name="Songs">Number of different songs of each length.</param>
    /// <param name="WarnsNewcomers">Number of first matches in the playground in which a player is warned once before being eliminated for moving.</param>
    public sealed record DollRules(double[] Sing, double Turn, double[] Scan, float Step, float MoveAllowed, float ThrownBack, int Songs, int WarnsNewcomers);

    /// <param name="Spared">The bridge has a row to guess for each player beyond this number. In other rows the weak pane is missing from the start.</param>
    /// <param name="Least">Least number of rows to guess, however few players there are.</param>
    /// <param name="LeftBehind">Share of the players who can't pass: they fall or come too late.</param>
    /// <param name="Jump">Time that a jump to the next pane takes.</param>
    /// <param name="Climbs">Time until a player who fell and may try again is back at the bridge.</param>
    public sealed record GlassRules(int Spared, int Least, double LeftBehind, float Jump, float Climbs);

    /// <param name="Choice">Time added before the round, in which players read the rules and choose a tin.</param>
    /// <param name="Least">Shortest time in which a shape can be cut out.</param>
    /// <param name="Shapes">Weight of each shape in the draw, by its name.</param>
    public sealed record CandyRules(double Choice, double Least, Dictionary<string, int> Shapes);

    /// <param name="FlagAt">Distance from the middle to which a team must pull the rope to win.</param>
    /// <param name="Pull">Speed of the rope for each tap per second by which one team is ahead.</param>
    /// <param name="MostTaps">Most taps per second that a client counts.</param>
    /// <param name="MostBelieved">
    /// Most taps per second that the server accepts from a client. Only taps on correct buttons count, and no player finds these faster.
    /// </param>
    /// <param name="FreezeAt">Percentages of the time left at which both teams must hold still for `Freeze`.</param>
    /// <param name="Send">Time from one message with the rope's position to the next.</param>
    /// <param name="Apart">Distance from one player of a team to the next.</param>
    public sealed record RopeRules(double CutScene, double FlagAt, double Pull, int MostTaps, int MostBelieved, int[] FreezeAt, float Freeze, double Send,
        float Apart);

    /// <param name="Tries">Number of targets in a duel. The player whose marble lands nearer wins the target.</param>
    /// <param name="Target">Distance of a target from the players.</param>
    /// <param name="Walk">Time before each throw until the player can aim.</param>
    /// <param name="Turn">Time that a player has to aim.</param>
    /// <param name="Land">Time from the throw until it counts.</param>
    /// <param name="Next">Time from the end of `Land` until the next throw is prepared.</param>
    /// <param name="Cheers">Time for which the winner cheers before the loser is out.</param>
    /// <param name="Force">Weakest and strongest throw.</param>
    /// <param name="Angle">Least and greatest angle of a throw, in degrees.</param>
    public sealed record MarbleRules(int Tries, double[] Target, float Walk, float Turn, double Land, double Next, float Cheers, float[] Force, float[] Angle);
}
