namespace Conditions.Nodes;

/// <summary>Today, written in a format.</summary>
public sealed class Date(string format) : Node
{
    public string Format { get; } = format;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
