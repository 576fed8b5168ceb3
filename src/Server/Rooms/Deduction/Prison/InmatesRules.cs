using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>What only the server knows of `rules/cops`: how the bots of the prison play.</summary>
[Table("cops")]
public sealed record InmatesRules(InmatesRules.BotRules Bots)
{
    /// <param name="Frees">Chance to run for somebody who was caught, instead of working.</param>
    /// <param name="Rescues">To that it grows the more of them sit.</param>
    /// <param name="Listens">Chance of a cop to run to a crime that he hears when nearly all are done; at first he goes on patrolling.</param>
    /// <param name="Settles">Seconds for which cops at first stay on their own side of the prison.</param>
    /// <param name="Spares">Seconds for which they let a newcomer be who has just got out of a cell.</param>
    /// <param name="Ambles">How fast they go up to a newcomer who is at work, as a share of what they could.</param>
    /// <param name="Notices">Chance to see a cop who comes, each quarter of a second.</param>
    /// <param name="Flees">How fast he runs from a cop, as a share of what he could: he looks round.</param>
    /// <param name="Chases">Seconds after which a cop gives up.</param>
    /// <param name="Gloats">Seconds for which he is content with whom he has caught, at first and at last.</param>
    public sealed record BotRules(double[] TaskSeconds, double Frees, double Rescues, double Listens, double Settles, double Spares, float Ambles,
        double Notices, double NoticesAtWork, float Flees, double Chases, double[] Gloats, NewcomerRules Newcomers, double Says,
        LineRules Lines);

    /// <summary>What they call out, by the ids of the quick chat.</summary>
    public sealed record LineRules(string[] Caught);
}
