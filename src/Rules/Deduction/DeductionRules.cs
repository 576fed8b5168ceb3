namespace Rules;

/// <summary>Base class for the rules of all modes on the hidden-role maps, in seconds and world units.</summary>
public abstract record DeductionRules
{
    public required WalkRules Walk { get; init; }
    public required CastRules Players { get; init; }

    /// <summary>Time that each status lasts, by its name. "load" is the longest wait for clients that are still loading.</summary>
    public required Dictionary<string, double> Status { get; init; }
    public required SightRules Sight { get; init; }
    public required ReachRules Reach { get; init; }
    public required ChoreTimes TaskTimes { get; init; }
    public required HighlightRules Highlights { get; init; }

    /// <summary>Number of devils, depending on the number of players.</summary>
    public sealed record CastRules(List<DevilRow> Devils);
    public sealed record DevilRow(int UpTo, int Devils);

    /// <summary>How far players see if their vision is set to 1, and how far ghosts see, even through walls.</summary>
    public sealed record SightRules(float Unit, float Ghost);

    /// <summary>Times for the automatic completion of a ghost's tasks.</summary>
    /// <param name="Ghost">Time for each task.</param>
    /// <param name="Patience">Idle time after which the automatic completion begins by itself, unless the player has turned it off.</param>
    public sealed record ChoreTimes(double Ghost, double Patience);

    /// <summary>The victory of the pumbles is called flawless, easy or challenging if they have lost at most this many players.</summary>
    public sealed record HighlightRules(int Flawless, int Easy, int Challenging);
}
