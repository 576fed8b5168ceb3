using System.Globalization;

namespace Conditions;

/// <summary>Reads a value as one of another kind. What can't be read is an error.</summary>
public static class Conversion
{
    static readonly CultureInfo sPlain = CultureInfo.InvariantCulture;

    public static double ToNumber(Value value) => Convert.ToDouble(DatumOf(value), sPlain);

    /// <summary>Halves go to the even neighbour.</summary>
    public static int ToInt32(Value value) => Convert.ToInt32(DatumOf(value), sPlain);

    public static Value To(string dataType, Value value) => dataType switch
    {
        "System.Int32" => new IntegerValue(ToInt32(value)),
        "System.Int64" => new LongValue(Convert.ToInt64(DatumOf(value), sPlain)),
        "System.Double" => new DoubleValue(ToNumber(value)),
        "System.Boolean" => new BooleanValue(Convert.ToBoolean(DatumOf(value), sPlain)),
        "System.String" => new StringValue(TextOf(value)),
        _ => Try(TypeOf(dataType), value),
    };

    static string? TextOf(Value value) => value switch
    {
        NullValue => null,
        StringValue text => text.InternalValue,
        DoubleValue number => number.InternalValue.ToString("G15", sPlain),
        _ => Convert.ToString(DatumOf(value), sPlain),
    };

    static object DatumOf(Value value) => value is not (ListValue or ObjectValue) && value.Raw is { } datum
        ? datum
        : throw new InvalidCastException($"Can't be read: {value.GetType().Name}");

    /// <summary>There is no value of these types, but whoever asks hears whether it could be read.</summary>
    static NullValue Try(Type type, Value value)
    {
        Convert.ChangeType(DatumOf(value), type, sPlain);
        return new NullValue();
    }

    static Type TypeOf(string name) => name switch
    {
        "System.SByte" => typeof(sbyte),
        "System.Byte" => typeof(byte),
        "System.Int16" => typeof(short),
        "System.UInt16" => typeof(ushort),
        "System.UInt32" => typeof(uint),
        "System.UInt64" => typeof(ulong),
        "System.Single" => typeof(float),
        "System.Decimal" => typeof(decimal),
        "System.Char" => typeof(char),
        "System.DateTime" => typeof(DateTime),
        "System.Object" => typeof(object),
        _ => throw new ArgumentException($"No type: {name}"),
    };
}
