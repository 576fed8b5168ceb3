/*
 * Wraps a dictionary of named values for conditions without copying it, so wrappers of one
 * dictionary see each other's changes.
 */
namespace Conditions;

/// <summary>A record of values by name. Two of them are only equal if they share the same dictionary object.</summary>
public sealed class ObjectValue(Dictionary<string, Value> value) : Value
{
    public readonly Dictionary<string, Value> InternalValue = value;

    /// <summary>
    /// Names are compared by ordinal here, so "Gold" and "gold" are two entries. A dictionary
    /// passed in keeps its own comparer.
    /// </summary>
    public ObjectValue() : this(new Dictionary<string, Value>(StringComparer.Ordinal))
    {
    }

    public Value this[string name]
    {
        // Throws KeyNotFoundException for an unknown name, so ask ContainsProperty first if it may
        // be missing.
        get => InternalValue[name];
        set => InternalValue[name] = value;
    }

    public override object Raw => InternalValue;
    public bool ContainsProperty(string name) => InternalValue.ContainsKey(name);
    public override string ToJson()
    {
        var entries = InternalValue.Select(entry => $"\"{entry.Key}\" : {entry.Value.ToJson()}");
        return $"{{ {string.Join(", ", entries)} }}";
    }
    public override bool Equals(object? other) => other is ObjectValue same && ReferenceEquals(same.InternalValue, InternalValue);
    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(InternalValue);
}
