namespace Engine;

/// <summary>Finds the nodes to which references such as <c>#Name</c> refer.</summary>
static class References
{
    /// <summary>
    /// Whether a field of this type can take a reference. True for nodes, rectangles, components, and interfaces that components may implement. False for
    /// generic interfaces, since they are lists.
    /// </summary>
    internal static bool CanPointTo(Type type) =>
        type == typeof(Node) || type == typeof(Rect) || typeof(Component).IsAssignableFrom(type) || (type.IsInterface && !type.IsGenericType);

    /// <summary>
    /// Finds the nearest node with that name or path. Searches the given node and everything below it, then in the same way each node above it. An empty
    /// path means the given node itself.
    /// </summary>
    internal static PatternNode? Find(PatternNode from, string path)
    {
        if (path == "") return from;
        for (var scope = from; scope is not null; scope = scope.Parent)
        {
            if (scope.Name == path) return scope;
            if (scope.Find(path) is { } found) return found;
            // The path may also begin with the name of the node in which it is searched.
            if (path.StartsWith(scope.Name + "/", StringComparison.Ordinal) && scope.Find(path[(scope.Name.Length + 1)..]) is { } below) return below;
        }
        return null;
    }

    /// <summary>The part of a node that fits a type: the node itself, its rectangle or one of its components.</summary>
    internal static FieldValue? Take(PatternNode node, Type wanted)
    {
        if (wanted == typeof(Node)) return new FieldValue.ToNode(node);
        if (wanted == typeof(Rect)) return new FieldValue.ToRect(node);
        foreach (var component in node.Components)
            if (wanted.IsAssignableFrom(component.Type)) return new FieldValue.ToComponent(component);
        return null;
    }

    internal static object? Take(Node node, Type wanted)
    {
        if (wanted == typeof(Node)) return node;
        if (wanted == typeof(Rect)) return node.Rect;
        foreach (var component in node.ComponentList)
            if (wanted.IsInstanceOfType(component)) return component;
        return null;
    }
}
