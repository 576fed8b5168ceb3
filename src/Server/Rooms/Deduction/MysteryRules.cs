using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction;

/// <summary>The numbers of `rules/mystery`, in seconds and world units.</summary>
[Table("mystery")]
public sealed record MysteryRules
{
    public required WalkRules Walk { get; init; }
    public required CastRules Players { get; init; }

    /// <summary>How long each status lasts, by its name; "load" is the patience with slow programs.</summary>
    public required Dictionary<string, double> Status { get; init; }
    public required SightRules Sight { get; init; }
    public required ReachRules Reach { get; init; }
    public required KillRules Kill { get; init; }
    public required MeetingRules Meeting { get; init; }
    public required ChoreTimes TaskTimes { get; init; }
    public required SabotageRules Sabotage { get; init; }
    public required HighlightRules Highlights { get; init; }
    public required BotRules Bots { get; init; }

    /// <summary>Speed of the living, and how much faster ghosts are.</summary>
    public sealed record WalkRules(float Speed, float Ghost);

    /// <summary>How many devils a match of so many players has.</summary>
    public sealed record CastRules(List<DevilRow> Devils);
    public sealed record DevilRow(int UpTo, int Devils);

    /// <summary>What a vision of 1 is worth, and how far a ghost looks, through all walls.</summary>
    public sealed record SightRules(float Unit, float Ghost);

    /// <summary>How near one must be; "delay" is what a slow line may add.</summary>
    public sealed record ReachRules(float Kill, float Report, float Use, float Vent, float Emergency, float Delay);

    public sealed record KillRules(double Animation, double FirstAfter);

    /// <summary>How long the call is announced, the discussion when nobody alive could join it, and the farewell when nobody has to leave.</summary>
    public sealed record MeetingRules(double Overlay, double WithoutPeople, double NobodyLeaves);

    /// <summary>Nobody is faster than "least"; a ghost's tasks do themselves.</summary>
    public sealed record ChoreTimes(double Least, double Ghost);

    public sealed record SabotageRules(double First, double Cooldown, Dictionary<string, Mischief> Kinds);

    /// <param name="WinIn">The devils win when nobody mends it by then; 0 for never.</param>
    /// <param name="Spots">So many places that must be held at the same time.</param>
    /// <param name="Sight">How far pumbles see meanwhile; 0 for as ever.</param>
    public sealed record Mischief(List<string> Fixes, double WinIn = 0, int Spots = 1, float Sight = 0);

    /// <summary>Up to so many lost pumbles make the victory that.</summary>
    public sealed record HighlightRules(int Flawless, int Easy, int Challenging);
}
