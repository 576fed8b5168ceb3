namespace Engine;

/// <summary>One <c>#Door.Open</c> of a pattern: which operation an event calls on which node or component of the copy.</summary>
/// <param name="Component">Null: the node's own operation.</param>
sealed record PatternCall(PatternNode Node, PatternComponent? Component, BoundOperation Operation)
{
    internal BoundCall? Make(Making making)
    {
        object? target = Component is null ? making.NodeOf(Node) : making.ComponentOf(Component);
        return target is null ? null : new BoundCall(target, Operation);
    }
}
