namespace Conditions.Nodes;

/// <summary>Base class for operations on any number of operands.</summary>
public abstract class SeveralNodes(IReadOnlyList<Node> children) : Node
{
    public IReadOnlyList<Node> Children { get; } = children;
}

/// <summary>Whether all operands are true.</summary>
public sealed class And(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether at least one operand is true.</summary>
public sealed class Or(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Sum of the operands.</summary>
public sealed class Add(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>First operand minus all others.</summary>
public sealed class Subtract(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Product of the operands.</summary>
public sealed class Multiply(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>First operand divided by all others.</summary>
public sealed class Divide(IReadOnlyList<Node> children) : SeveralNodes(children)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
