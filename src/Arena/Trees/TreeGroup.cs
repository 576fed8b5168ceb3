namespace Arena;

/// <summary>Base class for tasks that consist of other tasks.</summary>
public abstract class TreeGroup : TreeTask
{
    internal List<TreeTask> Children { get; } = [];
    internal override List<TreeTask> Parts => Children;
}
