namespace Rules;

/// <summary>The numbers of `rules/cops`, in seconds and world units.</summary>
[Table("cops")]
public sealed record CopsRules(CopsRules.CatchRules Catch, CopsRules.CellRules Cells, MazeRules Maze) : DeductionRules
{
    /// <param name="Reach">Between two who touch; it counts for catching as for freeing.</param>
    /// <param name="SafeAfterRelease">Nobody can catch him again at once.</param>
    /// <param name="CopPause">So long a cop is busy with whom he caught.</param>
    /// <param name="Cloud">Until the dust has settled and the robber sits in his cell.</param>
    /// <param name="AlarmRests">After a crime that the cops hear of they hear of none for so long.</param>
    public sealed record CatchRules(float Reach, double SafeAfterRelease, double CopPause, double Cloud, double AlarmRests);

    /// <summary>When the doors of the cells open at the start: the first, and each that follows.</summary>
    public sealed record CellRules(float First, float Next);
}
