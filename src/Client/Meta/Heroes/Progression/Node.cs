namespace Upgrades;

/// <summary>A value with its neighbours in a graph.</summary>
public class Node<T>
{
    public Node() => Value = default!;
    public Node(T value) => Value = value;
    public Node(T value, NodeList<T> neighbors)
    {
        Value = value;
        Neighbors = neighbors;
    }

    public T Value { get; }
    public virtual NodeList<T>? Neighbors { get; set; }
}
