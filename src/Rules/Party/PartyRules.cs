namespace Rules;

/// <summary>Rules of Pool Party. Times are in seconds.</summary>
[Table("party")]
public sealed record PartyRules
{
    /// <summary>Ids of the squads, in the order of their spawn points in the arenas.</summary>
    public required string[] Squads { get; init; }
    public required int PerSquad { get; init; }
    public required WalkRules Walk { get; init; }
    public required string[] Games { get; init; }
    public required int GamesPerMatch { get; init; }

    /// <summary>Number of times that a player must have played a game before its rules are no longer explained.</summary>
    public required int KnownAfter { get; init; }

    /// <summary>Factor for the points of the first game of a match, of the second, and so on.</summary>
    public required int[] Multipliers { get; init; }

    /// <summary>
    /// Time that each status lasts, by its name. Two entries aren't statuses: "load" is the longest wait for clients that are still loading, and "last" is how
    /// long the scores are shown after the last game.
    /// </summary>
    public required Dictionary<string, double> Status { get; init; }
    public required LavaRules Fil { get; init; }
    public required CoinRules Gfg { get; init; }
    public required BombRules Ptb { get; init; }

    /// <summary>Rank of a squad. Squads with equal scores share the better rank, except for the first, which only the winner has.</summary>
    /// <param name="ranking">Ids of all squads, the best first.</param>
    /// <returns>1 for the winner.</returns>
    public static int PlaceOf(string squadId, IReadOnlyList<string> ranking, Func<string, int> scoreOf)
    {
        int index = ranking.Index().First(squad => squad.Item == squadId).Index;
        while (index > 1 && scoreOf(ranking[index - 1]) == scoreOf(squadId)) index--;
        return index + 1;
    }
}

/// <summary>Rules of the game with lava: a wheel spins over four floors, and players on those that it hits are out.</summary>
/// <param name="Ready">Time for which players get ready before the first wave.</param>
/// <param name="AmongBots">Shorter times of some stages, used when all players are out and only bots still play.</param>
/// <param name="SpeedsUp">Time in which the wheel reaches its full speed.</param>
/// <param name="SlowsDown">Time in which the wheel comes to rest.</param>
/// <param name="LastSteps">Time after the freeze in which the server still accepts steps, since a connection may have delayed them.</param>
public sealed record LavaRules(
    double Ready, Dictionary<string, double> Stages, Dictionary<string, double> AmongBots, LavaRules.Wave[] Waves,
    double SpeedsUp, double SlowsDown, double LastSteps, int Points)
{
    /// <summary>Choices from which one wave is drawn.</summary>
    /// <param name="Patterns">Possible patterns of the glowing quarters of the wheel, which hit the floors below them, as numbers of `PATTERN`.</param>
    /// <param name="Turns">Fewest and most quarter turns of the wheel.</param>
    public sealed record Wave(int[] Patterns, int[] Turns);
}

/// <summary>Rules of the game with coins: players choose a tile and jump at the same time.</summary>
/// <param name="Coins">Coins on the tiles between the players. They are shuffled in each round.</param>
/// <param name="TogetherShare">Share of the matches in which each squad sits together. In the others, each group has one player of every squad.</param>
/// <param name="Settles">Time without a change after which the choice ends early, once there is nobody left to wait for.</param>
/// <param name="HelpRounds">
/// Number of first rounds in which players see what the others choose: all the time in the first one, later only for a while. If each squad sits together,
/// players always see it.
/// </param>
/// <param name="HelpDelay">From the second to the last of the `HelpRounds`, choices are visible for this time divided by the number of the round.</param>
public sealed record CoinRules(
    double Ready, int Rounds, Dictionary<string, double> Stages, int[] Coins, double TogetherShare, double Settles,
    int HelpRounds, double HelpDelay, int PointsPerCoin);

/// <summary>Rules of the game with bombs, which players pass on in a circle.</summary>
/// <param name="PassAfter">Shortest time after which a bomb can be passed on.</param>
/// <param name="FillSeconds">Time until the client lets its player press the button.</param>
/// <param name="AutoPass">Time after which the client passes the bomb on by itself; below 0 if it never does.</param>
/// <param name="Patience">Time for which a player can hold a bomb while the previous player waits to pass on another. Then the server passes it on.</param>
/// <param name="Warning">Time for which the previous player must have waited before `Patience` applies, so that nobody loses a bomb without warning.</param>
/// <param name="Last">Range from which the length of the last stage before the explosion is drawn. It is kept secret: clients are sent the longest.</param>
/// <param name="Reprieve">Time that a player has to pass on a bomb that was caught just before the end.</param>
/// <param name="Points">Points for each player who is still in at the end of a round.</param>
/// <param name="PointsPerSecond">Further points for players who are still in, for each whole second for which they held a bomb before passing it on.</param>
public sealed record BombRules(
    double Ready, PassTheBombGameConfig Bombs, Dictionary<string, double> Stages, double PassAfter, double FillSeconds,
    double AutoPass, double Patience, double Warning, double[] Last, double Reprieve, int Points, int PointsPerSecond);
