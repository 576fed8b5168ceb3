using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>The part of `rules/cops` that only the server knows: how the bots of a jailbreak match play.</summary>
[Table("cops")]
public sealed record PrisonBotRules(PrisonBotRules.BotRules Bots)
{
    /// <param name="TaskSeconds">Range of seconds that a robber spends on a crime.</param>
    /// <param name="Frees">Chance that a robber goes to free somebody instead of working, while few are captured.</param>
    /// <param name="Rescues">Chance that a robber goes to free somebody instead of working, when nearly all are captured.</param>
    /// <param name="Listens">Chance that a cop goes to a crime that it hears of, when nearly all crimes are done. At first, it is close to 0.</param>
    /// <param name="Settles">Seconds from the start for which cops stay on their own side of the prison.</param>
    /// <param name="Spares">Seconds for which cops ignore a newcomer after the start and after each release.</param>
    /// <param name="Ambles">Speed at which cops approach a newcomer who is working, as a share of the speed at which they chase other newcomers.</param>
    /// <param name="Notices">Chance that a robber notices a cop nearby, each quarter of a second.</param>
    /// <param name="NoticesAtWork">Chance that a robber on the way to a crime, or busy with it, notices a cop nearby, each quarter of a second.</param>
    /// <param name="Flees">Speed of a robber who flees from a cop, as a share of the full speed.</param>
    /// <param name="Chases">Seconds after which a cop gives up a chase.</param>
    /// <param name="Gloats">Seconds for which a cop chases nobody after a capture: first the value for the start of the match, then for its end.</param>
    /// <param name="Says">Chance that a bot calls something out when it is caught.</param>
    public sealed record BotRules(double[] TaskSeconds, double Frees, double Rescues, double Listens, double Settles, double Spares, float Ambles,
        double Notices, double NoticesAtWork, float Flees, double Chases, double[] Gloats, NewcomerRules Newcomers, double Says,
        LineRules Lines);

    /// <summary>What bots call out, as ids of the quick chat.</summary>
    public sealed record LineRules(string[] Caught);
}
