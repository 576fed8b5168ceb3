namespace Conditions.Nodes;

/// <summary>Base class for comparisons of two numbers.</summary>
public abstract class ComparingNode(Node leftHandSide, Node rightHandSide) : Node
{
    public Node LeftHandSide { get; } = leftHandSide;
    public Node RightHandSide { get; } = rightHandSide;
}

/// <summary>Whether the left number is greater.</summary>
public sealed class Greater(Node leftHandSide, Node rightHandSide) : ComparingNode(leftHandSide, rightHandSide)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether the left number is greater or equal.</summary>
public sealed class GreaterEqual(Node leftHandSide, Node rightHandSide) : ComparingNode(leftHandSide, rightHandSide)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether the left number is smaller.</summary>
public sealed class Lesser(Node leftHandSide, Node rightHandSide) : ComparingNode(leftHandSide, rightHandSide)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether the left number is smaller or equal.</summary>
public sealed class LesserEqual(Node leftHandSide, Node rightHandSide) : ComparingNode(leftHandSide, rightHandSide)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
