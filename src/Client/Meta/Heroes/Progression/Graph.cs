using System.Collections;

namespace Upgrades;

/// <summary>A list of nodes that are connected by edges.</summary>
public sealed class Graph<T>(NodeList<T>? nodes = null) : IEnumerable<Node<T>?>
{
    public NodeList<T> Nodes { get; } = nodes ?? [];
    public int Count => Nodes.Count;

    /// <summary>Adds a node, unless there is one with the same value.</summary>
    public void AddNode(GraphNode<T> node)
    {
        if (!Contains(node.Value)) Nodes.Add(node);
    }

    public void AddNode(T value) => AddNode(new GraphNode<T>(value));

    public void AddEdge(GraphNode<T> from, GraphNode<T> to)
    {
        from.Neighbors!.Add(to);
        to.Neighbors!.Add(from);
    }

    public bool Contains(T value) => Nodes.FindByValue(value) is not null;

    public bool Remove(T value)
    {
        if (Nodes.FindByValue(value) is not { } removed) return false;
        Nodes.Remove(removed);
        foreach (var node in Nodes.OfType<GraphNode<T>>())
        {
            int index = node.Neighbors!.IndexOf(removed);
            if (index < 0) continue;
            node.Neighbors.RemoveAt(index);
            // Edges may have no costs.
            if (index < node.Costs.Count) node.Costs.RemoveAt(index);
        }
        return true;
    }

    /// <summary>The first node and those that can be reached from it, in depth-first order.</summary>
    public NodeList<T> GetNodesForDisplay()
    {
        var found = new NodeList<T>();
        DFSR(Nodes.FirstOrDefault() as GraphNode<T>, found, []);
        return found;
    }

    public IEnumerator<Node<T>?> GetEnumerator() => Nodes.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Adds the node and those that can be reached from it to the found ones, in depth-first order.</summary>
    static void DFSR(GraphNode<T>? node, NodeList<T> found, HashSet<T> visited)
    {
        if (node is null) return;
        bool isNew = visited.Add(node.Value);
        if (!isNew) return;
        found.Add(node);
        foreach (var neighbor in node.Neighbors!) DFSR(neighbor as GraphNode<T>, found, visited);
    }
}
