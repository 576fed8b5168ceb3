namespace Upgrades;

/// <summary>A list of nodes, which can be searched by value.</summary>
public sealed class NodeList<T> : List<Node<T>?>
{
    public NodeList() { }
    public NodeList(int initialSize) => AddRange(new Node<T>?[initialSize]);

    public Node<T>? FindByValue(T value) => Find(node => node is not null && EqualityComparer<T>.Default.Equals(node.Value, value));
}
