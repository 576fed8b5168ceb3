namespace Rules;

/// <summary>The numbers of `rules/cops`, in seconds and world units.</summary>
[Table("cops")]
public sealed record CopsRules(CopsRules.CatchRules Catch, CopsRules.CellRules Cells, MazeRules Maze) : DeductionRules
{
    /// <param name="Reach">Between two who touch; it counts for catching as for freeing.</param>
    /// <param name="Locked">So long nobody can let out whom a cop has just caught.</param>
    /// <param name="SafeAfterRelease">Nobody can catch him again at once.</param>
    /// <param name="CopPause">So long a cop is busy with whom he caught.</param>
    /// <param name="Cloud">Until the dust has settled and the robber sits in his cell.</param>
    /// <param name="AlarmAfter">So long a crime must go on before cops hear of it.</param>
    /// <param name="AlarmReach">How far a cop then hears; twice as far when he has heard of none for twice as long.</param>
    /// <param name="AlarmRests">After one he hears of none for so long.</param>
    public sealed record CatchRules(
        float Reach, double Locked, double SafeAfterRelease, double CopPause, double Cloud, double AlarmAfter, float AlarmReach, double AlarmRests);

    /// <summary>When the doors of the cells open at the start: the first, and each that follows.</summary>
    public sealed record CellRules(float First, float Next);
}
