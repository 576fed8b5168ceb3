namespace Conditions.Nodes;

/// <summary>The current time, in seconds since 1970, plus an offset in seconds.</summary>
public sealed class Time(long offset) : Node
{
    public long Offset { get; } = offset;
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
