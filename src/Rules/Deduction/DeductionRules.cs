namespace Rules;

/// <summary>The numbers that all modes on the hidden-role maps have, in seconds and world units.</summary>
public abstract record DeductionRules
{
    public required WalkRules Walk { get; init; }
    public required CastRules Players { get; init; }

    /// <summary>How long each status lasts, by its name; "load" is the patience with slow programs.</summary>
    public required Dictionary<string, double> Status { get; init; }
    public required SightRules Sight { get; init; }
    public required ReachRules Reach { get; init; }
    public required ChoreTimes TaskTimes { get; init; }
    public required HighlightRules Highlights { get; init; }

    /// <summary>How many devils a match of so many players has.</summary>
    public sealed record CastRules(List<DevilRow> Devils);
    public sealed record DevilRow(int UpTo, int Devils);

    /// <summary>What a vision of 1 is worth, and how far a ghost looks, through all walls.</summary>
    public sealed record SightRules(float Unit, float Ghost);

    /// <summary>A ghost's tasks do themselves, also without his word when he has left them alone for long.</summary>
    public sealed record ChoreTimes(double Ghost, double Patience);

    /// <summary>Up to so many lost pumbles make the victory that.</summary>
    public sealed record HighlightRules(int Flawless, int Easy, int Challenging);
}
