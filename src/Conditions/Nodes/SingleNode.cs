namespace Conditions.Nodes;

/// <summary>Base class for operations on one operand.</summary>
public abstract class SingleNode(Node value) : Node
{
    public Node Value { get; } = value;
}

/// <summary>Whether the operand is false.</summary>
public sealed class Not(Node value) : SingleNode(value)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

public sealed class IsNull(Node value) : SingleNode(value)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Rounds up to a whole number.</summary>
public sealed class Ceil(Node value) : SingleNode(value)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Rounds down to a whole number.</summary>
public sealed class Floor(Node value) : SingleNode(value)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
