/*
 * Condition without operands, which ObjectEvaluator answers with a true BooleanValue.
 */
namespace Conditions.Nodes;

public sealed class AlwaysTrue : Node
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
