using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>What only the server knows of `rules/cops`: how the bots of the prison play.</summary>
[Table("cops")]
public sealed record InmatesRules(InmatesRules.BotRules Bots)
{
    /// <param name="Frees">Chance to run for somebody who was caught, instead of working.</param>
    /// <param name="Notices">Chance to see a cop who comes, each quarter of a second.</param>
    /// <param name="Flees">How fast he runs from a cop, as a share of what he could: he looks round.</param>
    /// <param name="Chases">Seconds after which a cop gives up.</param>
    public sealed record BotRules(double[] TaskSeconds, double Frees, double Notices, double NoticesAtWork, float Flees, double Chases,
        NewcomerRules Newcomers, double Says, Dictionary<string, string[]> Lines);
}
