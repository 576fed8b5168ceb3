namespace Conditions.Nodes;

/// <summary>Base class for operations on two operands.</summary>
public abstract class PairNode(Node operand1, Node operand2) : Node
{
    public Node Operand1 { get; } = operand1;
    public Node Operand2 { get; } = operand2;
}

/// <summary>Whether both operands have the same type and value.</summary>
public sealed class Equal(Node operand1, Node operand2) : PairNode(operand1, operand2)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Whether the operands differ in type or value.</summary>
public sealed class NotEqual(Node operand1, Node operand2) : PairNode(operand1, operand2)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Remainder of the first operand divided by the second.</summary>
public sealed class Mod(Node operand1, Node operand2) : PairNode(operand1, operand2)
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
