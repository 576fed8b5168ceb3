namespace Server.Rooms.Party;

/// <summary>How bots play Pool Party, from `rules/party`. Only the server reads this. Times are in seconds, and two numbers are a range.</summary>
[Table("party")]
public sealed record GuestRules(GuestRules.BotRules Bots)
{
    /// <summary>How bots show their feelings, and how they play Floor is Lava (Fil), Coin Frenzy (Gfg) and Pass the Bomb (Ptb).</summary>
    public sealed record BotRules(MoodRules Moods, LavaRules Fil, CoinRules Gfg, BombRules Ptb);

    /// <summary>How bots show their feelings.</summary>
    /// <param name="Share">Share of the occasions on which a bot shows an emote.</param>
    /// <param name="After">Range of seconds from the occasion to the emote.</param>
    /// <param name="Glad">Numbers of the emotes for a good occasion.</param>
    public sealed record MoodRules(double Share, double[] After, int[] Glad, int[] Sad);

    /// <param name="LooksEvery">Time between two looks at the wheel.</param>
    /// <param name="LastLook">Time left in the spin when a bot stops looking at the wheel.</param>
    /// <param name="Misjudges">Largest error when a bot estimates how far the wheel still turns, as a share.</param>
    public sealed record LavaRules(double[] LooksEvery, double[] LastLook, double Misjudges);

    /// <param name="Thinks">Time until a bot chooses a tile.</param>
    /// <param name="Looks">Time until a bot looks again at the choices of the others.</param>
    /// <param name="Swerves">
    /// Among rivals, the probability that a bot chooses again if somebody else wants the same tile. Among members of a squad, the probability that the bot's
    /// first choice avoids the tiles that the others want.
    /// </param>
    public sealed record CoinRules(double[] Thinks, double[] Looks, double Swerves);

    /// <param name="Passes">Time for which a bot holds a bomb.</param>
    /// <param name="Hurries">Factor for `Passes` in the more dangerous stages.</param>
    public sealed record BombRules(double[] Passes, Dictionary<string, double> Hurries);
}
