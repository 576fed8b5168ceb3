namespace Conditions.Nodes;

/// <summary>Whether the statistics have a value at a path.</summary>
public sealed class Exists(string path) : Node
{
    public IReadOnlyList<string> Properties { get; } = Split(path);
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
