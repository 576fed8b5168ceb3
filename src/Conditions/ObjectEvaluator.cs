using System.Globalization;
using System.Text;
using Conditions.Nodes;

namespace Conditions;

/// <summary>Evaluates conditions with the values of a tree of statistics.</summary>
public sealed class ObjectEvaluator(IDateTimeUtil dateTimeUtil) : Visitor<Value>
{
    /// <summary>Highest number of steps in an evaluation, and of characters in a joined text. Otherwise one condition could block all others.</summary>
    const int kMaxSteps = 200_000, kMaxTextLength = 1 << 20;

    readonly IDateTimeUtil DateTimeUtil = dateTimeUtil;
    readonly Lock mLock = new();
    /// <summary>Value at which all paths begin: the statistics, an element of the list that is being filtered, or the last result of a pipeline.</summary>
    Value? Root;
    int mSteps;

    /// <exception cref="EvaluationException">The condition can't be evaluated with these statistics.</exception>
    public Value Evaluate(Value? root, Node condition)
    {
        lock (mLock)
        {
            Root = root;
            mSteps = 0;
            try
            {
                return ValueOf(condition);
            }
            catch (Exception e)
            {
                throw new EvaluationException(e);
            }
        }
    }

    /// <summary>
    /// Returns the value at a path; a <see cref="NullValue"/> if there is none or the path is empty. If the path leads through a list, returns a list with the
    /// value of each element.
    /// </summary>
    public static Value ResolveProperties(Value? obj, IReadOnlyList<string> properties) =>
        properties.Count == 0 ? new NullValue() : Resolve(obj, properties, at: 0);

    public override Value Visit(Add node) => new DoubleValue(node.Children.Sum(NumberOf));
    public override Value Visit(Subtract node) => Fold(node, (left, right) => left - right);
    public override Value Visit(Multiply node) => Fold(node, (left, right) => left * right);
    public override Value Visit(Divide node) => Fold(node, (left, right) => left / right);
    public override Value Visit(Mod node) => new DoubleValue(NumberOf(node.Operand1) % NumberOf(node.Operand2));
    public override Value Visit(Floor node) => new DoubleValue(Math.Floor(NumberOf(node.Value)));
    public override Value Visit(Ceil node) => new DoubleValue(Math.Ceiling(NumberOf(node.Value)));

    public override Value Visit(Round node)
    {
        double number = NumberOf(node.Value);
        int digits = Expect<IntegerValue>(ValueOf(node.Digits)).InternalValue;
        return new DoubleValue(Math.Round(number, digits));
    }

    public override Value Visit(Equal node) => new BooleanValue(AreEqual(node));
    public override Value Visit(NotEqual node) => new BooleanValue(!AreEqual(node));
    public override Value Visit(Greater node) => Compare(node, (left, right) => left > right);
    public override Value Visit(GreaterEqual node) => Compare(node, (left, right) => left >= right);
    public override Value Visit(Lesser node) => Compare(node, (left, right) => left < right);
    public override Value Visit(LesserEqual node) => Compare(node, (left, right) => left <= right);
    public override Value Visit(IsNull node) => new BooleanValue(ValueOf(node.Value) is NullValue);

    public override Value Visit(In node)
    {
        var value = ValueOf(node.Value);
        return new BooleanValue(CandidatesOf(node).Any(value.Equals));
    }

    IEnumerable<Value> CandidatesOf(In node)
    {
        if (node.PossibleValuesList is { } written) return written.Select(candidate => ValueOf(JsonConditionParser.BuildOperand(candidate)));
        return ValueOf(node.PossibleValues!) as ListValue ?? Enumerable.Empty<Value>();
    }

    public override Value Visit(Date node) => new StringValue(DateTimeUtil.CurrentDateTime.ToString(node.Format, CultureInfo.InvariantCulture));
    public override Value Visit(Time node) => new LongValue(checked(DateTimeUtil.CurrentUtcUnixTimestamp + node.Offset));

    public override Value Visit(Size node) => new DoubleValue(ListOf(node).Count);
    public override Value Visit(Average node) => new DoubleValue(NumbersOf(node).Average());
    public override Value Visit(Sum node) => new DoubleValue(NumbersOf(node).Sum());
    public override Value Visit(Min node) => new DoubleValue(NumbersOf(node).Min());
    public override Value Visit(Max node) => new DoubleValue(NumbersOf(node).Max());
    public override Value Visit(First node) => ListOf(node).FirstOrDefault(new NullValue());
    public override Value Visit(Last node) => ListOf(node).LastOrDefault(new NullValue());

    public override Value Visit(Where node)
    {
        var list = ListOf(node);
        var kept = new List<Value>();
        var outer = Root;
        foreach (var element in list)
        {
            // Paths in the condition begin at the element.
            Root = element;
            if (IsTrue(node.Condition)) kept.Add(element);
        }
        Root = outer;
        return new ListValue(kept);
    }

    public override Value Visit(Contains node)
    {
        var list = ListOf(node);
        return new BooleanValue(list.Contains(ValueOf(node.Value)));
    }

    public override Value Visit(Constant node) => node.Value;
    public override Value Visit(Nodes.Convert node) => Conversion.To(node.DataType, ValueOf(node.Value));
    public override Value Visit(Not node) => new BooleanValue(!IsTrue(node.Value));

    public override Value Visit(Pipeline node)
    {
        var outer = Root;
        foreach (var stage in node.Stages) Root = ValueOf(stage);
        var result = Root;
        Root = outer;
        return result ?? new NullValue();
    }

    public override Value Visit(Ternary node) => ValueOf(IsTrue(node.Condition) ? node.TrueValue : node.FalseValue);
    public override Value Visit(AlwaysTrue node) => new BooleanValue(true);
    public override Value Visit(AlwaysFalse node) => new BooleanValue(false);
    public override Value Visit(Exists node) => new BooleanValue(ResolveProperties(Root, node.Properties) is not NullValue);
    public override Value Visit(Field node) => ResolveProperties(Root, node.Properties);
    public override Value Visit(And node) => new BooleanValue(node.Children.All(IsTrue));
    public override Value Visit(Or node) => new BooleanValue(node.Children.Any(IsTrue));

    public override Value Visit(Concatenate node)
    {
        var text = new StringBuilder();
        foreach (var value in PartsOf(node))
        {
            text.Append(value is StringValue piece ? piece.InternalValue : value.ToJson());
            if (text.Length > kMaxTextLength) throw new InvalidOperationException("The text gets too long");
        }
        return new StringValue(text.ToString());
    }

    IEnumerable<Value> PartsOf(Concatenate node)
    {
        if (node.Array is { } array) return ValueOf(array) as ListValue ?? Enumerable.Empty<Value>();
        return node.Values!.Select(ValueOf).ToList();
    }

    public override Value Visit(Regex node) => new BooleanValue(ValueOf(node.Value) switch
    {
        StringValue text => node.Pattern.IsMatch(text.InternalValue!),
        ListValue list => list.Any(element => node.Pattern.IsMatch(Expect<StringValue>(element).InternalValue!)),
        _ => false,
    });

    static Value Resolve(Value? obj, IReadOnlyList<string> properties, int at)
    {
        if (at == properties.Count) return obj ?? new NullValue();
        return obj switch
        {
            ObjectValue record when record.ContainsProperty(properties[at]) => Resolve(record[properties[at]], properties, at + 1),
            ListValue list => new ListValue([.. list.Select(element => Resolve(element, properties, at))]),
            _ => new NullValue(),
        };
    }

    static T Expect<T>(Value value) where T : Value => value as T ?? throw new InvalidCastException($"{value.GetType().Name} in place of {typeof(T).Name}");

    Value ValueOf(Node node)
    {
        mSteps++;
        if (mSteps > kMaxSteps) throw new InvalidOperationException("The condition takes too long");
        return node.Accept(this);
    }

    double NumberOf(Node node) => Conversion.ToNumber(ValueOf(node));
    bool IsTrue(Node node) => Expect<BooleanValue>(ValueOf(node)).InternalValue;
    // Whole numbers in a list are refused: only a DoubleValue counts.
    IEnumerable<double> NumbersOf(ListNode node) => ListOf(node).Select(element => Expect<DoubleValue>(element).InternalValue);

    /// <summary>Applies an operation to the first two operands, then to the result and the third one, and so on. Without operands, the result is 0.</summary>
    DoubleValue Fold(SeveralNodes node, Func<double, double, double> operation)
    {
        var numbers = node.Children.Select(NumberOf).ToList();
        return numbers.Count == 0 ? 0 : numbers.Aggregate(operation);
    }

    BooleanValue Compare(ComparingNode node, Func<double, double, bool> holds) => new(holds(NumberOf(node.LeftHandSide), NumberOf(node.RightHandSide)));

    // Numbers of different types are never equal: the integer 7 differs from the long 7 and from 7.0.
    bool AreEqual(PairNode node)
    {
        var first = ValueOf(node.Operand1);
        return first.Equals(ValueOf(node.Operand2));
    }

    /// <summary>Returns the list that a node works on, which is given by a path or by another node. An empty path gives an empty list.</summary>
    List<Value> ListOf(ListNode node)
    {
        if (node.Properties is { Count: > 0 } path) return Expect<ListValue>(ResolveProperties(Root, path)).InternalValue;
        return node.Array is { } array ? Expect<ListValue>(ValueOf(array)).InternalValue : [];
    }
}
