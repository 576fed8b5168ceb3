namespace Arena;

/// <summary>A task made of others.</summary>
public abstract class TreeGroup : TreeTask
{
    internal List<TreeTask> Children { get; } = [];
    internal override List<TreeTask> Parts => Children;
}
