using Api;

namespace Protocol;

/// <summary>Turns plain values into the typed values of messages and back.</summary>
public static class Values
{
    /// <summary>Anything but a text, a number or a truth value becomes a value that holds nothing.</summary>
    public static Value ToValue(object? plain) => plain switch
    {
        int number => new Value { IntValue = number },
        long number => new Value { LongValue = number },
        float number => new Value { FloatValue = number },
        double number => new Value { DoubleValue = number },
        string text => new Value { StringValue = text },
        bool truth => new Value { BoolValue = truth },
        _ => new Value(),
    };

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

    public static void Add(this IDictionary<string, Value> context, IReadOnlyDictionary<string, object?>? plain)
    {
        foreach (var (key, value) in plain ?? new Dictionary<string, object?>())
            context[key] = ToValue(value);
    }
}
