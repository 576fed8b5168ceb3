using System.Globalization;

namespace Conditions;

public sealed class DoubleValue(double value) : Value
{
    public readonly double InternalValue = value;

    public override object Raw => InternalValue;
    public static implicit operator DoubleValue(double value) => new(value);

    /// <summary>
    /// Writes at most 15 digits, so that 0.1 + 0.2 gives 0.3. If the number has no decimal point, ".0" is added to distinguish it from an integer. This also
    /// happens after an exponent: 1E+20.0.
    /// </summary>
    public override string ToJson()
    {
        string text = InternalValue.ToString("G15", CultureInfo.InvariantCulture);
        return text.Contains('.') ? text : text + ".0";
    }

    public override bool Equals(object? other) => other is DoubleValue same && same.InternalValue.Equals(InternalValue);
    public override int GetHashCode() => InternalValue.GetHashCode();
}
