namespace Conditions;

/// <summary>Stands for a missing value, such as a statistic that doesn't exist.</summary>
public sealed class NullValue : Value
{
    public override object? Raw => null;
    public static bool IsNull(Value? value) => value is NullValue;
    public override string ToJson() => "null";
    public override bool Equals(object? other) => other is NullValue;
    public override int GetHashCode() => 0;
}
