using QZ_MiniTasks;

namespace Rules;

/// <summary>Tasks of the hidden-role maps, by map name.</summary>
/// <param name="Least">Least seconds for each mini-game, less than even fast players need. The server doesn't accept a task that was finished sooner.</param>
[Table("chores")]
public sealed record ChoreRules(Dictionary<string, ChoreRules.MapTasks> Maps, Dictionary<QZMiniTasks, double> Least)
{
    /// <summary>The short and the long tasks. Each consists of steps in their order, with the mini-game of each step.</summary>
    public sealed record MapTasks(List<Dictionary<string, QZMiniTasks>> Short, List<Dictionary<string, QZMiniTasks>> Long);
}
