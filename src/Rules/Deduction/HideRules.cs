namespace Rules;

/// <summary>Rules of hide-and-seek, in seconds and world units.</summary>
/// <param name="SecondsForEach">Search time for each hider. The sum is divided by the number of seekers.</param>
/// <param name="MoreForEach">Time added to `SecondsForEach` on larger maps, by map name.</param>
/// <param name="AfterKillFrozen">Time for which a seeker must stand still after a catch.</param>
/// <param name="TaskShortens">Time by which each task finished by a living hider shortens the match.</param>
/// <param name="GhostShortens">Time by which each task finished by a ghost, who risks nothing, shortens the match.</param>
/// <param name="NoiseRests">Time after an alarm during which other finished tasks don't alert the seekers.</param>
[Table("hide")]
public sealed record HideRules(double SecondsForEach, Dictionary<string, double> MoreForEach, double AfterKillFrozen, double TaskShortens,
    double GhostShortens, double NoiseRests, HideRules.SearchRules Search) : DeductionRules
{
    /// <param name="Seconds">Seconds that searching a hiding place takes. Nobody can enter or leave it meanwhile.</param>
    /// <param name="Look">Seconds until a bot that searches knows whether somebody is inside.</param>
    /// <param name="Lock">Seconds from one search to the next one by the same seeker.</param>
    public sealed record SearchRules(double Seconds, double Look, double Lock);
}
