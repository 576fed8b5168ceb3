namespace Server.Rooms.Party;

/// <summary>The numbers of a party. Lengths are seconds, by the name of the status.</summary>
[Table("party")]
public sealed record PartyRules
{
    /// <summary>In the order in which the arenas give out their places.</summary>
    public required string[] Squads { get; init; }
    public required int PerSquad { get; init; }

    /// <summary>Units a second.</summary>
    public required float Speed { get; init; }
    public required string[] Games { get; init; }
    public required int GamesPerMatch { get; init; }

    /// <summary>How many times the points of each game count.</summary>
    public required int[] Multipliers { get; init; }
    public required Dictionary<string, double> Status { get; init; }
    public required MoodRules Moods { get; init; }
    public required LavaRules Fil { get; init; }
    public required CoinRules Gfg { get; init; }
    public required BombRules Ptb { get; init; }
}

/// <summary>Bots show how they feel.</summary>
/// <param name="Share">Of the times when there is a reason.</param>
/// <param name="After">Shortest and longest time until then.</param>
/// <param name="Glad">The emotes for it, by their numbers.</param>
public sealed record MoodRules(double Share, double[] After, int[] Glad, int[] Sad);

/// <summary>The wheel over the four floors.</summary>
/// <param name="Ready">From the end of the instructions to the first wave.</param>
/// <param name="SpeedsUp">Of the spin.</param>
/// <param name="SlowsDown">Of the spin.</param>
/// <param name="LastSteps">For steps that are still on their way when everybody freezes.</param>
public sealed record LavaRules(
    double Ready, Dictionary<string, double> Stages, LavaRules.Wave[] Waves, double SpeedsUp, double SlowsDown, double LastSteps, int Points,
    LavaRules.BotRules Bots)
{
    /// <summary>What may come, by the numbers that programs know.</summary>
    /// <param name="Turns">Fewest and most quarter turns.</param>
    public sealed record Wave(int[] Patterns, int[] Turns);

    /// <param name="LooksEvery">Shortest and longest time between two looks at the wheel.</param>
    /// <param name="LastLook">How long before the end somebody stops looking.</param>
    /// <param name="Misjudges">Share by which somebody may be wrong about how far the wheel still turns.</param>
    public sealed record BotRules(double[] LooksEvery, double[] LastLook, double Misjudges);
}

/// <summary>The tiles with the coins.</summary>
/// <param name="Coins">On the tiles between the players, in any order.</param>
/// <param name="TogetherShare">Of the parties in which each squad sits round a chest of its own.</param>
/// <param name="HelpRounds">In so many the players see what the others choose, a little late.</param>
public sealed record CoinRules(
    double Ready, int Rounds, Dictionary<string, double> Stages, int[] Coins, double TogetherShare, int HelpRounds, double HelpDelay, int PointsPerCoin,
    CoinRules.BotRules Bots)
{
    /// <param name="Thinks">Shortest and longest time until somebody chooses.</param>
    /// <param name="Swerves">How often he gives way when another one wants the same tile.</param>
    public sealed record BotRules(double[] Thinks, double Swerves);
}

/// <summary>The bombs that go round.</summary>
/// <param name="PassAfter">Nobody is quicker.</param>
/// <param name="FillSeconds">Until the button can be pressed.</param>
/// <param name="AutoPass">Then it goes on by itself.</param>
public sealed record BombRules(
    double Ready, PassTheBombGameConfig Bombs, Dictionary<string, double> Stages, double PassAfter, double FillSeconds,
    double AutoPass, int Points, BombRules.BotRules Bots)
{
    /// <param name="Passes">Shortest and longest time in which somebody holds a bomb.</param>
    public sealed record BotRules(double[] Passes);
}
