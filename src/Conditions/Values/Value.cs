namespace Conditions;

/// <summary>A value that conditions work on: a constant, a statistic or the result of an operation.</summary>
public abstract class Value
{
    /// <summary>The plain datum, null for <see cref="NullValue"/>.</summary>
    public abstract object? Raw { get; }

    public abstract string ToJson();
    public abstract override bool Equals(object? other);
    public abstract override int GetHashCode();
}
