using QZ_MiniTasks;

namespace Rules;

/// <summary>The numbers of `rules/mystery`, in seconds and world units.</summary>
[Table("mystery")]
public sealed record MysteryRules : DeductionRules
{
    public required KillRules Kill { get; init; }
    public required MeetingRules Meeting { get; init; }
    public required SabotageRules Sabotage { get; init; }
    public required MazeRules Maze { get; init; }

    /// <param name="First">How long devils rest when everybody is back in the house, as a share of the time between two kills.</param>
    public sealed record KillRules(double Animation, double First);

    /// <summary>How long the call is announced, the discussion when nobody alive could join it, and the farewell when nobody has to leave.</summary>
    public sealed record MeetingRules(double Overlay, double WithoutPeople, double NobodyLeaves);

    public sealed record SabotageRules(double First, double Cooldown, Dictionary<string, Mischief> Kinds);

    /// <summary>What devils can break.</summary>
    /// <param name="Fixes">What mends it, each with its mini-game.</param>
    /// <param name="WinIn">The devils win when nobody mends it by then; 0 for never.</param>
    /// <param name="Spots">So many places that must be held at the same time.</param>
    /// <param name="Sight">How far pumbles see meanwhile; 0 for as ever.</param>
    public sealed record Mischief(Dictionary<string, QZMiniTasks> Fixes, double WinIn = 0, int Spots = 1, float Sight = 0);
}
