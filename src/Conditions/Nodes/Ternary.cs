namespace Conditions.Nodes;

/// <summary>One of two values, depending on a condition.</summary>
public sealed class Ternary(Node condition, Node trueValue, Node falseValue) : Node
{
    public Node Condition { get; } = condition;
    public Node TrueValue { get; } = trueValue;
    public Node FalseValue { get; } = falseValue;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
