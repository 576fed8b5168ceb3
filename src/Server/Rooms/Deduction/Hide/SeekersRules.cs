using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>What only the server knows of `rules/hide`: how the bots of hide-and-seek play.</summary>
[Table("hide")]
public sealed record SeekersRules(SeekersRules.BotRules Bots)
{
    /// <param name="Hides">Chance to hide rather than to go on working.</param>
    /// <param name="StaysHidden">As long as all is quiet.</param>
    /// <param name="Notices">Chance to see a seeker who comes, each quarter of a second; who works is not looking round much.</param>
    /// <param name="SeekerChecks">Chance that a seeker looks into a place that he passes.</param>
    /// <param name="SeekerTracks">The same near the spot at which he lost somebody.</param>
    /// <param name="SeekerFollows">The same where somebody has just done a task.</param>
    /// <param name="SparesNewcomers">So many seconds who has hardly played is overlooked.</param>
    /// <param name="Says">Chance of a word when something happens to them.</param>
    public sealed record BotRules(double[] TaskSeconds, double Hides, double[] StaysHidden, double Notices, double NoticesAtWork, double SeekerChecks,
        double SeekerTracks, double SeekerFollows, NewcomerRules Newcomers, double SparesNewcomers, double Says, LineRules Lines);

    /// <summary>What they call out, by the ids of the quick chat.</summary>
    public sealed record LineRules(string[] Caught, string[] Warns);
}
