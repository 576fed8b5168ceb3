using QZ_MiniTasks;

namespace Rules;

/// <summary>The tasks that the hidden-role maps have, by the names of the maps.</summary>
[Table("chores")]
public sealed record ChoreRules(Dictionary<string, ChoreRules.Deal> Maps)
{
    /// <summary>Each task is its steps, one after the other, with the mini-game of each.</summary>
    public sealed record Deal(List<Dictionary<string, QZMiniTasks>> Short, List<Dictionary<string, QZMiniTasks>> Long);
}
