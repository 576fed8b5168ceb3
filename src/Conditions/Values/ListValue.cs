/*
 * Wraps a list for conditions without copying it, so a change made through one wrapper shows in
 * the others that share the list. The items are written, compared and enumerated through that
 * list.
 */
using System.Collections;

namespace Conditions;

/// <summary>A list of values. Two of them are only equal if they share the same list object.</summary>
public sealed class ListValue(List<Value> value) : Value, IEnumerable<Value>
{
    public readonly List<Value> InternalValue = value;

    public override object Raw => InternalValue;
    public static implicit operator ListValue(List<Value> value) => new(value);
    public static implicit operator List<Value>(ListValue value) => value.InternalValue;
    public override string ToJson() => $"[ {string.Join(", ", InternalValue.Select(v => v.ToJson()))} ]";
    public override bool Equals(object? other) => other is ListValue same && ReferenceEquals(same.InternalValue, InternalValue);
    /// <summary>
    /// Hashes the identity of the list, in step with Equals, so the hash stays the same when items
    /// change.
    /// </summary>
    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(InternalValue);
    public IEnumerator<Value> GetEnumerator() => InternalValue.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
