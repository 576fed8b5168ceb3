using System.Globalization;

namespace Conditions;

/// <summary>Converts values to other types. Throws if a value can't be converted.</summary>
public static class Conversion
{
    static readonly CultureInfo sInvariant = CultureInfo.InvariantCulture;

    public static double ToNumber(Value value) => Convert.ToDouble(DatumOf(value), sInvariant);

    /// <summary>Converts a value to a whole number. Halves are rounded to the even neighbour.</summary>
    public static int ToInt32(Value value) => Convert.ToInt32(DatumOf(value), sInvariant);

    public static Value To(string dataType, Value value) => dataType switch
    {
        "System.Int32" => new IntegerValue(ToInt32(value)),
        "System.Int64" => new LongValue(Convert.ToInt64(DatumOf(value), sInvariant)),
        "System.Double" => new DoubleValue(ToNumber(value)),
        "System.Boolean" => new BooleanValue(Convert.ToBoolean(DatumOf(value), sInvariant)),
        "System.String" => new StringValue(TextOf(value)),
        _ => CheckOnly(TypeOf(dataType), value),
    };

    static string? TextOf(Value value) => value switch
    {
        NullValue => null,
        StringValue text => text.InternalValue,
        DoubleValue number => number.InternalValue.ToString("G15", sInvariant),
        _ => Convert.ToString(DatumOf(value), sInvariant),
    };

    static object DatumOf(Value value)
    {
        object? datum = value is ListValue or ObjectValue ? null : value.Raw;
        return datum ?? throw new InvalidCastException($"Can't be read: {value.GetType().Name}");
    }

    /// <summary>Tries to convert a value to a type that conditions don't support. Throws if that fails, otherwise returns a null value.</summary>
    static NullValue CheckOnly(Type type, Value value)
    {
        Convert.ChangeType(DatumOf(value), type, sInvariant);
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
