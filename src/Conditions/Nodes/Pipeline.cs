namespace Conditions.Nodes;

/// <summary>Evaluates several stages in order. Each works on the result of the one before it.</summary>
public sealed class Pipeline(IReadOnlyList<Node> stages) : Node
{
    public IReadOnlyList<Node> Stages { get; } = stages;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
