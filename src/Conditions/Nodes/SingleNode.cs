namespace Conditions.Nodes;

/// <summary>Works on one operand.</summary>
public abstract class SingleNode(Node value) : Node
{
    public Node Value { get; } = value;
}

/// <summary>The opposite.</summary>
public sealed class Not(Node value) : SingleNode(value)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether there is nothing.</summary>
public sealed class IsNull(Node value) : SingleNode(value)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The next whole number upwards.</summary>
public sealed class Ceil(Node value) : SingleNode(value)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The next whole number downwards.</summary>
public sealed class Floor(Node value) : SingleNode(value)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
