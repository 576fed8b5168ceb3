namespace Conditions.Nodes;

/// <summary>The current time plus an offset, both in seconds. The result counts from 1970.</summary>
public sealed class Time(long offset) : Node
{
    public long Offset { get; } = offset;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
