namespace Conditions.Nodes;

/// <summary>Compares two numbers.</summary>
public abstract class ComparingNode(Node leftHandSide, Node rightHandSide) : Node
{
    public Node LeftHandSide { get; } = leftHandSide;
    public Node RightHandSide { get; } = rightHandSide;
}

/// <summary>Whether the left one is greater.</summary>
public sealed class Greater(Node leftHandSide, Node rightHandSide) : ComparingNode(leftHandSide, rightHandSide)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether the left one is at least the right one.</summary>
public sealed class GreaterEqual(Node leftHandSide, Node rightHandSide) : ComparingNode(leftHandSide, rightHandSide)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether the left one is smaller.</summary>
public sealed class Lesser(Node leftHandSide, Node rightHandSide) : ComparingNode(leftHandSide, rightHandSide)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether the left one is at most the right one.</summary>
public sealed class LesserEqual(Node leftHandSide, Node rightHandSide) : ComparingNode(leftHandSide, rightHandSide)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
