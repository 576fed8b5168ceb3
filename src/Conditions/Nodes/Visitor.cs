/*
 * Lets an operation on conditions return a T without type checks. A caller passes the visitor to a
 * node's Accept, which calls Visit(this), and the node's static type selects the overload. Accept
 * doesn't descend into operands, so an implementation evaluates those it needs, as ObjectEvaluator
 * does with one branch of a Ternary. A new node class needs an overload here and in each concrete
 * visitor.
 */
namespace Conditions.Nodes;

/// <summary>Base class for operations that handle each kind of node.</summary>
public abstract class Visitor<T>
{
    public abstract T Visit(Add node);
    public abstract T Visit(Subtract node);
    public abstract T Visit(Multiply node);
    public abstract T Visit(Divide node);
    public abstract T Visit(Mod node);
    public abstract T Visit(Round node);
    public abstract T Visit(Floor node);
    public abstract T Visit(Ceil node);
    public abstract T Visit(Equal node);
    public abstract T Visit(NotEqual node);
    public abstract T Visit(Greater node);
    public abstract T Visit(GreaterEqual node);
    public abstract T Visit(Lesser node);
    public abstract T Visit(LesserEqual node);
    public abstract T Visit(IsNull node);
    public abstract T Visit(In node);
    public abstract T Visit(Date node);
    public abstract T Visit(Time node);
    public abstract T Visit(Size node);
    public abstract T Visit(Average node);
    public abstract T Visit(Sum node);
    public abstract T Visit(Min node);
    public abstract T Visit(Max node);
    public abstract T Visit(First node);
    public abstract T Visit(Last node);
    /// <summary>
    /// ObjectEvaluator moves its root to each element in turn and restores it afterwards.
    /// </summary>
    public abstract T Visit(Where node);
    public abstract T Visit(Contains node);
    public abstract T Visit(Constant node);
    public abstract T Visit(Convert node);
    public abstract T Visit(Not node);
    public abstract T Visit(Pipeline node);
    public abstract T Visit(Ternary node);
    public abstract T Visit(AlwaysTrue node);
    public abstract T Visit(AlwaysFalse node);
    public abstract T Visit(Exists node);
    public abstract T Visit(Field node);
    public abstract T Visit(And node);
    public abstract T Visit(Or node);
    public abstract T Visit(Concatenate node);
    /// <summary>
    /// Matching can exceed the pattern's 50 ms limit and throw.
    /// </summary>
    public abstract T Visit(Regex node);
}
