/*
 * Holds a 64-bit whole number for conditions; ToJson writes 5 just as IntegerValue does, yet the
 * two are never equal, because Equals also demands the same type.
 */
using System.Globalization;

namespace Conditions;

public sealed class LongValue(long value) : Value
{
    public readonly long InternalValue = value;

    public override object Raw => InternalValue;
    public static implicit operator LongValue(long value) => new(value);
    public override string ToJson() => InternalValue.ToString(CultureInfo.InvariantCulture);
    public override bool Equals(object? other) => other is LongValue same && same.InternalValue == InternalValue;
    public override int GetHashCode() => InternalValue.GetHashCode();
}
