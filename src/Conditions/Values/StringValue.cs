/*
 * Holds a text, or null, for conditions; texts are compared by ordinal, so upper and lower case
 * differ.
 */
namespace Conditions;

public sealed class StringValue(string? value) : Value
{
    public readonly string? InternalValue = value;

    public override object? Raw => InternalValue;
    public static implicit operator StringValue(string? value) => new(value);
    public static implicit operator string?(StringValue value) => value.InternalValue;
    /// <summary>
    /// A null text adds nothing between the quotation marks, so it is written as a text, unlike
    /// NullValue, which writes null.
    /// </summary>
    public override string ToJson() => $"\"{StringHelper.EscapeSpecialCharacters(InternalValue)}\"";
    public override bool Equals(object? other) => other is StringValue same && same.InternalValue == InternalValue;
    public override int GetHashCode() => InternalValue?.GetHashCode(StringComparison.Ordinal) ?? 0;
}
