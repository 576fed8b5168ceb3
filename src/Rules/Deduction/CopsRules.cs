namespace Rules;

/// <summary>Rules of the mode with cops and robbers, in seconds and world units.</summary>
[Table("cops")]
public sealed record CopsRules(CopsRules.CatchRules Catch, CopsRules.CellRules Cells, MazeRules Maze) : DeductionRules
{
    /// <param name="Reach">Greatest distance at which cops can catch robbers, and robbers can free each other.</param>
    /// <param name="Locked">Time after a capture during which nobody can free the robber.</param>
    /// <param name="SafeAfterRelease">Time after being freed during which a robber can't be caught again.</param>
    /// <param name="CopPause">Pause of a cop between two captures.</param>
    /// <param name="Cloud">Time from the capture until the robber is moved to a cell. A cloud of dust hides the robber meanwhile.</param>
    /// <param name="AlarmAfter">Time that a crime must last before cops are alerted.</param>
    /// <param name="AlarmReach">Distance within which a cop is alerted once `AlarmRests` is over. It grows with the time since the cop's last alarm.</param>
    /// <param name="AlarmRests">Time after an alarm during which the same cop gets no other.</param>
    public sealed record CatchRules(
        float Reach, double Locked, double SafeAfterRelease, double CopPause, double Cloud, double AlarmAfter, float AlarmReach, double AlarmRests);

    /// <summary>Time from the start until the first cell door opens, and from each door to the next.</summary>
    public sealed record CellRules(float First, float Next);
}
