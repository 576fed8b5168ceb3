namespace Conditions.Nodes;

/// <summary>Never holds.</summary>
public sealed class AlwaysFalse : Node
{
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
