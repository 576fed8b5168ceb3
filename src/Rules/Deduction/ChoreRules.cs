using QZ_MiniTasks;

namespace Rules;

/// <summary>The tasks that the hidden-role maps have, by the names of the maps.</summary>
/// <param name="Least">Seconds in which nobody can do a mini-game: some two thirds of what the quickest hand needs.</param>
[Table("chores")]
public sealed record ChoreRules(Dictionary<string, ChoreRules.Deal> Maps, Dictionary<QZMiniTasks, double> Least)
{
    /// <summary>Each task is its steps, one after the other, with the mini-game of each.</summary>
    public sealed record Deal(List<Dictionary<string, QZMiniTasks>> Short, List<Dictionary<string, QZMiniTasks>> Long);
}
