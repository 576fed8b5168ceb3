namespace Conditions.Nodes;

/// <summary>Stages, each of which looks at what the one before it has made.</summary>
public sealed class Pipeline(IReadOnlyList<Node> stages) : Node
{
    public IReadOnlyList<Node> Stages { get; } = stages;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
