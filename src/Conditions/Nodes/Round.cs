namespace Conditions.Nodes;

/// <summary>Rounds a number to a given number of decimals. Halves are rounded to the even neighbour.</summary>
public sealed class Round(Node value, Node digits) : Node
{
    public Node Value { get; } = value;
    public Node Digits { get; } = digits;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
