/*
 * Holds a 32-bit whole number for conditions; it equals only another IntegerValue with the same
 * number, so 5 here differs from a LongValue or DoubleValue of 5.
 */
using System.Globalization;

namespace Conditions;

public sealed class IntegerValue(int value) : Value
{
    public readonly int InternalValue = value;

    public override object Raw => InternalValue;
    public static implicit operator IntegerValue(int value) => new(value);
    public override string ToJson() => InternalValue.ToString(CultureInfo.InvariantCulture);
    public override bool Equals(object? other) => other is IntegerValue same && same.InternalValue == InternalValue;
    public override int GetHashCode() => InternalValue.GetHashCode();
}
