using QZ_MiniTasks;

namespace Rules;

/// <summary>Rules of the murder mystery, in seconds and world units.</summary>
[Table("mystery")]
public sealed record MysteryRules : DeductionRules
{
    public required KillRules Kill { get; init; }
    public required MeetingRules Meeting { get; init; }
    public required SabotageRules Sabotage { get; init; }
    public required MazeRules Maze { get; init; }

    /// <param name="Animation">Length of a kill's animation. If the kill decides the match, the match ends after it.</param>
    /// <param name="First">Time for which devils can't kill at the start, and after a meeting or maze, as a share of the usual time between two kills.</param>
    public sealed record KillRules(double Animation, double First);

    /// <param name="Overlay">Seconds for which a meeting is announced before it begins.</param>
    /// <param name="WithoutPeople">Greatest length of the discussion in seconds, if only bots are alive.</param>
    /// <param name="NobodyLeaves">Length of the ejection scene in seconds, if nobody is ejected.</param>
    public sealed record MeetingRules(double Overlay, double WithoutPeople, double NobodyLeaves);

    /// <param name="First">Time for which devils can't begin a sabotage at the start, and after a meeting or maze.</param>
    /// <param name="Cooldown">Time from the end of a sabotage until the next one can begin.</param>
    /// <param name="Kinds">The sabotages by their ids.</param>
    public sealed record SabotageRules(double First, double Cooldown, Dictionary<string, Mischief> Kinds);

    /// <summary>A sabotage by devils.</summary>
    /// <param name="Fixes">Repairs needed to end the sabotage, by id, with the mini-game of each.</param>
    /// <param name="WinIn">Time after which the devils win if the sabotage isn't repaired; 0 if they can't win by it.</param>
    /// <param name="Spots">Number of places that players must hold at the same time to repair it.</param>
    /// <param name="Sight">How far pumbles see during the sabotage; 0 if it doesn't change their sight.</param>
    public sealed record Mischief(Dictionary<string, QZMiniTasks> Fixes, double WinIn = 0, int Spots = 1, float Sight = 0);
}
