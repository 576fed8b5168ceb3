/*
 * Condition without operands, which ObjectEvaluator answers with a false BooleanValue.
 */
namespace Conditions.Nodes;

public sealed class AlwaysFalse : Node
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
