using Api;

namespace Protocol;

/// <summary>Converts C# values to the typed values of messages, and back.</summary>
public static class Values
{
    /// <summary>Converts a string, int, long, float, double or bool. Anything else becomes an empty value.</summary>
    public static Value ToValue(object? plain)
    {
        var value = new Value();
        value.Set(plain);
        return value;
    }

    /// <summary>Sets the value to a string, int, long, float, double or bool. Anything else leaves it unchanged.</summary>
    public static void Set(this Value value, object? plain)
    {
        switch (plain)
        {
            case int number: value.IntValue = number; break;
            case long number: value.LongValue = number; break;
            case float number: value.FloatValue = number; break;
            case double number: value.DoubleValue = number; break;
            case string text: value.StringValue = text; break;
            case bool flag: value.BoolValue = flag; break;
        }
    }

    public static object? ToPlain(Value? value) => value?.ValueCase switch
    {
        Value.ValueOneofCase.StringValue => value.StringValue,
        Value.ValueOneofCase.IntValue => value.IntValue,
        Value.ValueOneofCase.LongValue => value.LongValue,
        Value.ValueOneofCase.FloatValue => value.FloatValue,
        Value.ValueOneofCase.DoubleValue => value.DoubleValue,
        Value.ValueOneofCase.BoolValue => value.BoolValue,
        _ => null,
    };
}
