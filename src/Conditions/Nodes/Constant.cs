/*
 * Wraps a literal in a Value at construction, so each evaluation returns that same instance. The
 * overload fixes the numeric type, which matters because the evaluator treats the integer 7 and
 * the long 7 as unequal.
 */
namespace Conditions.Nodes;

/// <summary>A value that is written in the condition itself.</summary>
public sealed class Constant : Node
{
    public Constant(int value) => Value = new IntegerValue(value);
    public Constant(long value) => Value = new LongValue(value);
    public Constant(double value) => Value = new DoubleValue(value);
    public Constant(string value) => Value = new StringValue(value);
    public Constant(bool value) => Value = new BooleanValue(value);
    /// <summary>
    /// Unwraps the nested constants: 1 and "a" become an IntegerValue and a StringValue.
    /// </summary>
    public Constant(IEnumerable<Constant> values) => Value = new ListValue([.. values.Select(constant => constant.Value)]);

    public Constant(IEnumerable<KeyValuePair<string, Constant>> values)
    {
        var record = new ObjectValue();
        foreach (var (name, constant) in values) record[name] = constant.Value;
        Value = record;
    }

    public Value Value { get; }
    public override T Accept<T>(Visitor<T> visitor) => visitor.Visit(this);
}
