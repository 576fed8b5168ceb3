namespace Conditions.Nodes;

/// <summary>What lies at a path.</summary>
public sealed class Field(string path) : Node
{
    public IReadOnlyList<string> Properties { get; } = Split(path);
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
