namespace Rules;

/// <summary>The numbers of a party. Lengths are seconds, by the name of the status.</summary>
[Table("party")]
public sealed record PartyRules
{
    /// <summary>In the order in which the arenas give out their places.</summary>
    public required string[] Squads { get; init; }
    public required int PerSquad { get; init; }
    public required WalkRules Walk { get; init; }
    public required string[] Games { get; init; }
    public required int GamesPerMatch { get; init; }

    /// <summary>Who has played one of the games so often needs no rules of it any more.</summary>
    public required int KnownAfter { get; init; }

    /// <summary>How many times the points of each game count.</summary>
    public required int[] Multipliers { get; init; }
    public required Dictionary<string, double> Status { get; init; }
    public required LavaRules Fil { get; init; }
    public required CoinRules Gfg { get; init; }
    public required BombRules Ptb { get; init; }

    /// <summary>Who is level shares the better place; only the winner stands alone.</summary>
    /// <param name="ranking">All squads, the best first.</param>
    /// <returns>1 for the winner.</returns>
    public static int PlaceOf(string squadId, IReadOnlyList<string> ranking, Func<string, int> scoreOf)
    {
        int place = ranking.Index().First(squad => squad.Item == squadId).Index;
        while (place > 1 && scoreOf(ranking[place - 1]) == scoreOf(squadId)) place--;
        return place + 1;
    }
}

/// <summary>The wheel over the four floors.</summary>
/// <param name="Ready">From the end of the instructions to the first wave.</param>
/// <param name="AmongBots">The lengths of stages that are shorter while all people are out and only wait.</param>
/// <param name="SpeedsUp">Of the spin.</param>
/// <param name="SlowsDown">Of the spin.</param>
/// <param name="LastSteps">For steps that are still on their way when everybody freezes.</param>
public sealed record LavaRules(
    double Ready, Dictionary<string, double> Stages, Dictionary<string, double> AmongBots, LavaRules.Wave[] Waves,
    double SpeedsUp, double SlowsDown, double LastSteps, int Points)
{
    /// <summary>What may come, by the numbers that programs know.</summary>
    /// <param name="Turns">Fewest and most quarter turns.</param>
    public sealed record Wave(int[] Patterns, int[] Turns);
}

/// <summary>The tiles with the coins.</summary>
/// <param name="Coins">On the tiles between the players, in any order.</param>
/// <param name="TogetherShare">Of the parties in which each squad sits round a chest of its own.</param>
/// <param name="Settles">So long nobody must have changed his mind when all have chosen.</param>
/// <param name="HelpRounds">In so many the players see what the others choose, a little late.</param>
public sealed record CoinRules(
    double Ready, int Rounds, Dictionary<string, double> Stages, int[] Coins, double TogetherShare, double Settles,
    int HelpRounds, double HelpDelay, int PointsPerCoin);

/// <summary>The bombs that go round.</summary>
/// <param name="PassAfter">Nobody is quicker.</param>
/// <param name="FillSeconds">Until the button can be pressed.</param>
/// <param name="AutoPass">Then a program throws it by itself; below 0 none does.</param>
/// <param name="Patience">So long somebody who does nothing may keep another one from throwing.</param>
/// <param name="Warning">So long he has at least from the moment in which the other one has a bomb.</param>
/// <param name="Last">How long the last stage in which one can throw may really last; its length among the others is the longest.</param>
/// <param name="Reprieve">So long a person has to throw on what he has just caught, though the last stage is over.</param>
/// <param name="Points">For who is still in at the end of a round.</param>
/// <param name="PointsPerSecond">More for him, for each whole second in which he held a bomb that he threw.</param>
public sealed record BombRules(
    double Ready, PassTheBombGameConfig Bombs, Dictionary<string, double> Stages, double PassAfter, double FillSeconds,
    double AutoPass, double Patience, double Warning, double[] Last, double Reprieve, int Points, int PointsPerSecond);
