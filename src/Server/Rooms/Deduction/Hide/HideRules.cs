namespace Server.Rooms.Deduction.Hide;

/// <summary>The numbers of `rules/hide`, in seconds and world units.</summary>
/// <param name="AfterKillFrozen">So long a seeker rests after each find. How long he counts at the start the settings say.</param>
/// <param name="TaskShortens">Each finished task brings the end so much nearer.</param>
[Table("hide")]
public sealed record HideRules(double AfterKillFrozen, double TaskShortens, HideRules.SearchRules Search, HideRules.BotRules Bots) : DeductionRules
{
    /// <param name="Seconds">As long as somebody looks into a place, nobody gets in or out.</param>
    /// <param name="Look">When he knows whether somebody is inside.</param>
    /// <param name="Lock">Until the same seeker may look again.</param>
    public sealed record SearchRules(double Seconds, double Look, double Lock);

    /// <param name="Hides">Chance to hide rather than to go on working.</param>
    /// <param name="StaysHidden">As long as all is quiet.</param>
    /// <param name="Notices">Chance to see a seeker who comes, each quarter of a second; who works is not looking round much.</param>
    /// <param name="SeekerChecks">Chance that a seeker looks into a place that he passes.</param>
    /// <param name="SeekerTracks">The same near the spot at which he lost somebody.</param>
    /// <param name="Says">Chance of a word when something happens to them.</param>
    public sealed record BotRules(double[] TaskSeconds, double Hides, double[] StaysHidden, double Notices, double NoticesAtWork, double SeekerChecks,
        double SeekerTracks, double Says, Dictionary<string, string[]> Lines);
}
