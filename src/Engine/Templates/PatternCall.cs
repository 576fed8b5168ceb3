namespace Engine;

/// <summary>A call such as <c>#Door.Open</c> in a pattern: which method an event calls, and on which node or component of the copy.</summary>
/// <param name="Component">Null for a method of the node itself.</param>
sealed record PatternCall(PatternNode Node, PatternComponent? Component, BoundOperation Operation)
{
    internal BoundCall? Make(CopyInProgress making)
    {
        object? target = Component is null ? making.NodeOf(Node) : making.ComponentOf(Component);
        return target is null ? null : new BoundCall(target, Operation);
    }
}
