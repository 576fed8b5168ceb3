namespace Server.Rooms.Party;

/// <summary>What only the server knows of `rules/party`: how its bots play. Seconds; two numbers are a range.</summary>
[Table("party")]
public sealed record GuestRules(GuestRules.BotRules Bots)
{
    public sealed record BotRules(MoodRules Moods, LavaRules Fil, CoinRules Gfg, BombRules Ptb);

    /// <summary>They show how they feel.</summary>
    /// <param name="Share">Of the times when there is a reason.</param>
    /// <param name="Glad">The emotes for it, by their numbers.</param>
    public sealed record MoodRules(double Share, double[] After, int[] Glad, int[] Sad);

    /// <param name="LooksEvery">Between two looks at the wheel.</param>
    /// <param name="LastLook">How long before the end somebody stops looking.</param>
    /// <param name="Misjudges">Share by which somebody may be wrong about how far the wheel still turns.</param>
    public sealed record LavaRules(double[] LooksEvery, double[] LastLook, double Misjudges);

    /// <param name="Thinks">Until somebody chooses.</param>
    /// <param name="Looks">Until he looks again what the others want.</param>
    /// <param name="Swerves">How often he gives way when a rival wants the same tile, and looks what his friends want.</param>
    public sealed record CoinRules(double[] Thinks, double[] Looks, double Swerves);

    /// <param name="Passes">So long somebody holds a bomb.</param>
    /// <param name="Hurries">The share of that in the stages that frighten him.</param>
    public sealed record BombRules(double[] Passes, Dictionary<string, double> Hurries);
}
