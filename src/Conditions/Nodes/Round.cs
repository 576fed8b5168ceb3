namespace Conditions.Nodes;

/// <summary>A number with so many decimals, halves to the even neighbour.</summary>
public sealed class Round(Node value, Node digits) : Node
{
    public Node Value { get; } = value;
    public Node Digits { get; } = digits;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
