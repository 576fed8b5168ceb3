namespace Conditions.Nodes;

/// <summary>So many seconds from now, in seconds since 1970.</summary>
public sealed class Time(long offset) : Node
{
    public long Offset { get; } = offset;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
