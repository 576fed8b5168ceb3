using System.Globalization;
using System.Text.Json;

namespace Conditions;

/// <summary>Works out an expression such as <c>{"#gte":[{"#field":"match.kills"},3]}</c> over a tree of statistics.</summary>
public static class ObjectEvaluator
{
    /// <exception cref="FormatException">The expression, or what it finds, makes no sense.</exception>
    public static Value Evaluate(JsonElement expression, ObjectValue stats) => expression.ValueKind switch
    {
        JsonValueKind.True or JsonValueKind.False => new BooleanValue(expression.GetBoolean()),
        JsonValueKind.Number => expression.TryGetInt32(out int whole) ? new IntegerValue(whole) : new DoubleValue(expression.GetDouble()),
        JsonValueKind.String => new StringValue(expression.GetString()!),
        JsonValueKind.Object when expression.GetPropertyCount() == 1 => Apply(expression.EnumerateObject().First(), stats),
        _ => throw new FormatException($"Not an expression: {expression}"),
    };

    public static double NumberOf(Value value) => value is NullValue or ListValue or ObjectValue
        ? throw new FormatException($"Not a number: {value.ToJson()}")
        : Convert.ToDouble(value.Raw, CultureInfo.InvariantCulture);

    static Value Apply(JsonProperty operation, ObjectValue stats)
    {
        if (operation.Value.ValueKind == JsonValueKind.String && operation.Name is "#field" or "#exists")
        {
            var found = ResolveProperties(stats, operation.Value.ToString());
            return operation.Name == "#field" ? found : new BooleanValue(found is not NullValue);
        }
        if (operation.Value.ValueKind != JsonValueKind.Array) throw new FormatException($"{operation.Name} has no operands");
        var operands = operation.Value.EnumerateArray().Select(operand => Evaluate(operand, stats));
        return (operation.Name, operation.Value.GetArrayLength()) switch
        {
            ("#and", _) => new BooleanValue(operands.All(operand => operand.Raw is true)),
            ("#add", _) => new DoubleValue(operands.Sum(NumberOf)),
            ("#eq", 2) => new BooleanValue(operands.Distinct().Count() == 1),
            ("#gte", 2) => new BooleanValue(NumberOf(operands.First()) >= NumberOf(operands.Last())),
            _ => throw new FormatException($"Unknown operation {operation.Name}"),
        };
    }

    static Value ResolveProperties(Value value, string path)
    {
        foreach (string name in path.Split('.', StringSplitOptions.RemoveEmptyEntries))
            value = value is ObjectValue record && record.ContainsProperty(name) ? record[name] : new NullValue();
        return value;
    }
}
