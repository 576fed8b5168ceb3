/*
 * Rebuilds a server record as an ObjectValue with the same keys; ConvertToValue and Convert call
 * each other, so nested records and lists keep their structure.
 */
using Conditions;
using Protocol;

namespace Client;

/// <summary>Converts data of the realtime server to values for the conditions of missions.</summary>
public static class ConditionValues
{
    public static ObjectValue ConvertToValue(KeyValues sfsObj)
    {
        var value = new ObjectValue();
        foreach (string key in sfsObj.Keys) value[key] = Convert(sfsObj.Get(key));
        return value;
    }

    /// <summary>
    /// Small integers share IntegerValue, while long stays separate. A type without a case throws,
    /// even deep inside a list, and so fails the whole conversion.
    /// </summary>
    static Value Convert(object? datum) => datum switch
    {
        null => new NullValue(),
        bool yes => new BooleanValue(yes),
        byte number => new IntegerValue(number),
        short number => new IntegerValue(number),
        int number => new IntegerValue(number),
        long number => new LongValue(number),
        float number => new DoubleValue(number),
        double number => new DoubleValue(number),
        string text => new StringValue(text),
        KeyValues record => ConvertToValue(record),
        Array list => new ListValue([.. list.Cast<object?>().Select(Convert)]),
        _ => throw new NotSupportedException("Not supported"),
    };
}
