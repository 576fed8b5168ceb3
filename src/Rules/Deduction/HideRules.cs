namespace Rules;

/// <summary>The numbers of `rules/hide`, in seconds and world units.</summary>
/// <param name="SecondsForEach">So long a seeker has, on top of the count, for each whom he has to find: few seekers get more time.</param>
/// <param name="MoreForEach">So much is added to that on a larger map, by its name.</param>
/// <param name="AfterKillFrozen">So long a seeker rests after each find. How long he counts at the start the settings say.</param>
/// <param name="TaskShortens">Each finished task brings the end so much nearer.</param>
/// <param name="GhostShortens">The same for one that a ghost has done, who risks nothing.</param>
/// <param name="NoiseRests">After a task that the seekers hear of they hear of none for so long.</param>
[Table("hide")]
public sealed record HideRules(double SecondsForEach, Dictionary<string, double> MoreForEach, double AfterKillFrozen, double TaskShortens,
    double GhostShortens, double NoiseRests, HideRules.SearchRules Search) : DeductionRules
{
    /// <param name="Seconds">As long as somebody looks into a place, nobody gets in or out.</param>
    /// <param name="Look">When he knows whether somebody is inside.</param>
    /// <param name="Lock">Until the same seeker may look again.</param>
    public sealed record SearchRules(double Seconds, double Look, double Lock);
}
