/*
 * Immutable truth value compared by content, so Equal, In and Contains match separate instances.
 */
namespace Conditions;

public sealed class BooleanValue(bool value) : Value
{
    public readonly bool InternalValue = value;

    public override object Raw => InternalValue;
    public static implicit operator BooleanValue(bool value) => new(value);
    public static implicit operator bool(BooleanValue value) => value.InternalValue;
    /// <summary>
    /// Lower case as JSON requires; bool.ToString would give "True".
    /// </summary>
    public override string ToJson() => InternalValue ? "true" : "false";
    /// <summary>
    /// The text "true" is not equal to true.
    /// </summary>
    public override bool Equals(object? other) => other is BooleanValue same && same.InternalValue == InternalValue;
    public override int GetHashCode() => InternalValue.GetHashCode();
}
