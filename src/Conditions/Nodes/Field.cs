namespace Conditions.Nodes;

/// <summary>The value at a path of the statistics.</summary>
public sealed class Field(string path) : Node
{
    public IReadOnlyList<string> Properties { get; } = Split(path);
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
