namespace Conditions.Nodes;

/// <summary>The current date and time as text in the given format.</summary>
public sealed class Date(string format) : Node
{
    public string Format { get; } = format;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
