namespace Conditions;

/// <summary>Base class for the values in conditions: constants, statistics and results of operations.</summary>
public abstract class Value
{
    /// <summary>The value as a plain .NET object, or null.</summary>
    public abstract object? Raw { get; }

    /// <summary>The value as text. It looks like JSON, but not every result is valid JSON.</summary>
    public abstract string ToJson();
    public abstract override bool Equals(object? other);
    public abstract override int GetHashCode();
}
