namespace Upgrades;

/// <summary>A node of a graph. The costs belong to the edges to its neighbours.</summary>
public sealed class GraphNode<T> : Node<T>
{
    public GraphNode(T value) : base(value) { }

    public override NodeList<T>? Neighbors
    {
        get => field ??= [];
        set;
    }
    public List<int> Costs => field ??= [];
}
