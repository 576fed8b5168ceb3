namespace Conditions.Nodes;

/// <summary>Works on any number of operands, in order.</summary>
public abstract class SeveralNodes(IReadOnlyList<Node> children) : Node
{
    public IReadOnlyList<Node> Children { get; } = children;
}

/// <summary>Whether all hold.</summary>
public sealed class And(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether one holds.</summary>
public sealed class Or(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The sum.</summary>
public sealed class Add(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The first less all others.</summary>
public sealed class Subtract(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The product.</summary>
public sealed class Multiply(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The first divided by all others.</summary>
public sealed class Divide(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
