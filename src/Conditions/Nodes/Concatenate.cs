/*
 * Each constructor fills one property and leaves the other null; ObjectEvaluator tries Array first
 * and otherwise reads Values.
 */
namespace Conditions.Nodes;

/// <summary>Joins several values into one text.</summary>
public sealed class Concatenate : Node
{
    public Concatenate(IReadOnlyList<Node> values) => Values = values;
    public Concatenate(Node array) => Array = array;

    public IReadOnlyList<Node>? Values { get; }
    public Node? Array { get; }
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
