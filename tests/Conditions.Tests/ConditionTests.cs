using System.Text;
using Conditions;

namespace Conditions.Tests;

/// <summary>Tests the values of conditions, and that no text makes them hang or crash.</summary>
public sealed class ConditionTests
{
    static readonly ObjectEvaluator sEvaluator = new(
        new DateTimeUtil(new DefaultTimeProvider(DayOfWeek.Sunday, startOfDayOffsetInSecs: 0, () => new DateTime(2024, 3, 10, 15, 4, 5, DateTimeKind.Utc))));

    static ObjectValue Stats => new()
    {
        ["a"] = new ObjectValue { ["b"] = new IntegerValue(7), ["c"] = new LongValue(7), ["t"] = new StringValue(" 1,000.5 ") },
        ["n"] = new ListValue([new DoubleValue(1.5), new DoubleValue(4)]),
        ["w"] = new ListValue([new StringValue("abc"), new StringValue("x")]),
        ["k"] = new ListValue([new ObjectValue { ["v"] = new IntegerValue(2) }, new ObjectValue { ["v"] = new IntegerValue(5) }, new ObjectValue()]),
        ["none"] = new ListValue([]),
    };

    /// <summary>Expressions and their values. Null stands for an error.</summary>
    public static TheoryData<string, string?> Expressions => new()
    {
        { """{"#and":[{"#eq":{"a.b":7}},{"#gte":[{"#field":".a..b."},7]}]}""", "true" },
        { """{"#eq":[{"#field":"a.c"},7]}""", "false" }, // a long never equals an integer
        { """{"#eq":{"a.b":7,"x":2}}""", "true" }, // the second property is ignored
        { """{"#eq":[{"#field":"x"},{"#field":"y"}]}""", "true" }, // both values are missing
        { """{"#ne":{"a.b":7.0}}""", "true" },
        { """{"#gt":{"a.t":1000}}""", "true" }, // the text " 1,000.5 " is read as a number
        { """{"#gt":{"a.t":{"#field":"a.b"}}}""", "true" },
        { """{"#gt":{"x":0}}""", null }, // a missing value isn't a number
        { """{"#lt":{"a.b":8}}""", "true" },
        { """{"#lte":{"a.b":6}}""", "false" },
        { """{"#or":[]}""", "false" },
        { """{"#and":[1]}""", null },
        { """{"#and":[{"#alwaystrue":1,"x":2},{"#not":{"#alwaysfalse":0}}]}""", "true" }, // further properties of an operand in a list are ignored
        { """{"#alwaystrue":1,"x":2}""", null }, // but a whole condition must have only one
        { """{"#not":{"#alwaystrue":1,"x":2}}""", null }, // and so must the operand of #not
        { """{"#eq":[5,{"#field":"a"}]}""", null }, // the first operand can't be a constant
        { """{"#EQ":{"a":1}}""", null },
        { """{"#isnull":{"#field":"a.z"}}""", "true" },
        { """{"#exists":"k.nowhere"}""", "true" }, // a path through a list always gives a list
        { """{"#in":{"a.b":[1,7,null]}}""", "true" },
        { """{"#in":{"a.b":[1,null]}}""", null }, // null is an error, but only if no value before it matches
        { """{"#in":[{"#first":"n"},{"#field":"n"}]}""", "true" },
        { """{"#in":{"a.b":{"#field":"a.b"}}}""", "false" }, // the value isn't a list, so nothing is in it
        { """{"#add":[{"#field":"a.b"},0.5,true]}""", "8.5" }, // true counts as 1
        { """{"#subtract":[9,{"#field":"a.b"},1]}""", "1.0" },
        { """{"#subtract":[5]}""", "5.0" },
        { """{"#multiply":[]}""", "0.0" },
        { """{"#divide":[{"#field":"a.b"},0]}""", "Infinity.0" }, // a double without a decimal point gets ".0"
        { """{"#mod":[{"#multiply":[-7]},3]}""", "-1.0" },
        { """{"#round":[{"#add":[2.5]},0]}""", "2.0" }, // halves are rounded to the nearest even number
        { """{"#round":[{"#add":[2.675]},2]}""", "2.68" },
        { """{"#round":[{"#add":[1]},16]}""", null }, // at most 15 decimal places
        { """{"#round":[{"#add":[1]},2.0]}""", null }, // their number must be an integer
        { """{"#floor":{"#add":[-1.5]}}""", "-2.0" },
        { """{"#ceil":{"#add":[1.2]}}""", "2.0" },
        { """{"#size":"k"}""", "3.0" },
        { """{"#size":""}""", "0.0" }, // an empty path gives an empty list
        { """{"#size":"x"}""", null },
        { """{"#avg":"n"}""", "2.75" },
        { """{"#avg":"none"}""", null },
        { """{"#sum":"none"}""", "0.0" },
        { """{"#sum":"k.v"}""", null }, // whole numbers in a list are refused
        { """{"#min":"n"}""", "1.5" },
        { """{"#max":{"#field":"n"}}""", "4.0" },
        { """{"#last":"none"}""", "null" },
        { """{"#where":{"k":{"#and":[{"#exists":"v"},{"#gt":{"v":3}}]}}}""", """[ { "v" : 5 } ]""" },
        { """{"#size":{"#where":[{"#field":"k"},{"#isnull":{"#field":"v"}}]}}""", "1.0" },
        { """{"#contains":[{"#field":"k.v"},5]}""", "true" },
        { """{"#contains":{"w":{"#concat":["ab","c"]}}}""", "true" },
        { """{"#concat":["x",1,2.0,true,{"#field":"x"}]}""", "\"x12.0truenull\"" },
        { """{"#concat":{"#field":"w"}}""", "\"abcx\"" },
        { """{"#regex":{"w":"^ab"}}""", "true" },
        { """{"#regex":{"x":"^ab"}}""", "false" },
        { """{"#regex":{"k":"^ab"}}""", null }, // the list contains objects, not texts
        { """{"#regex":{"w":"("}}""", null },
        { """{"#convert":["System.Int32",2.5]}""", "2" },
        { """{"#convert":["System.Int32",3000000000]}""", null },
        { """{"#convert":["System.Int64","3000000000"]}""", "3000000000" },
        { """{"#convert":["System.String",true]}""", "\"True\"" },
        { """{"#convert":["System.String",{"#field":"x"}]}""", "\"\"" },
        { """{"#convert":["System.Double",{"#convert":["System.String",{"#field":"x"}]}]}""", null },
        { """{"#convert":["System.Boolean"," TRUE "]}""", "true" },
        { """{"#convert":["System.Byte",200]}""", "null" }, // the value fits, but conditions have no such type
        { """{"#convert":["System.IO.File","x"]}""", null },
        { """{"#ifelse":[{"#exists":"a"},"yes",{"#gt":{"x":0}}]}""", "\"yes\"" }, // the other operand would be an error, but isn't evaluated
        { """{"#pipeline":[{"#field":"a"},{"#field":"b"}]}""", "7" },
        { """{"#date":"dddd, yyyy-MM-dd tt"}""", "\"Sunday, 2024-03-10 PM\"" },
        { """{"#date":"q"}""", null },
        { """{"#time":-5}""", "1710083040" }, // five seconds ago, in seconds since 1970
        { """{"#time":1.5}""", null },
        { """{"#concat":["2024-01-01"]}""", "\"2024-01-01\"" },
        { """{"#concat":["2024-01-01T10:00:00"]}""", null }, // texts that are a date with a time are refused
        { """{"#concat":[[2147483648,1e3,{"x":1}]]}""", "\"[ 2147483648, 1000.0, { \"x\" : 1 } ]\"" },
        { """{"#ifelse":[{"#alwaystrue":1},"say \"hi\"",0]}""", "\"say \"hi\"\"" }, // quotation marks aren't escaped
        // The backslash before the first "n" is escaped. That before "q" is dropped, and so is the last one, since it is too near the end.
        { """{"#ifelse":[{"#alwaystrue":1},"a\tb\\nc\\qd\\n",0]}""", "\"a\\tb\\\\ncqdn\"" },
        { """{"#and":[]} x""", null },
        { "", null },
    };

    [Theory]
    [MemberData(nameof(Expressions))]
    public void An_expression_returns_its_value_or_an_error_of_the_language(string expression, string? expected) => Assert.Equal(expected, Try(expression));

    [Fact]
    public void Expressions_that_are_too_deep_too_long_or_too_slow_are_refused()
    {
        string deep = string.Concat(Enumerable.Repeat("""{"#not":""", 100_000));
        // An empty pipeline returns its input, so each of these steps doubles the text.
        string doublings = string.Join(',', Enumerable.Repeat("""{"#concat":[{"#pipeline":[]},{"#pipeline":[]}]}""", 60));
        string slow = """{"#regex":{"a":"^(a+)+$"}}""";

        Assert.Null(Try(deep));
        Assert.Null(Try($$"""{"#pipeline":[{"#concat":["ab"]},{{doublings}}]}"""));
        Assert.Null(Try(slow, new ObjectValue { ["a"] = new StringValue(new string('a', 5000) + "!") }));
    }

    [Fact]
    public void A_hundred_thousand_damaged_expressions_cause_no_other_errors_than_those_of_the_language()
    {
        var random = new Random(7);
        string[] sources = [.. Expressions.Select(row => (string)row[0]!)];
        for (int i = 0; i < 100_000; i++)
        {
            var text = new StringBuilder(sources[random.Next(sources.Length)]);
            for (int changes = random.Next(1, 4); changes > 0 && text.Length > 0; changes--)
            {
                int at = random.Next(text.Length);
                string other = sources[random.Next(sources.Length)];
                switch (random.Next(5))
                {
                    case 0: text.Remove(at, length: random.Next(text.Length - at) / 4 + 1); break; // up to a quarter of the rest
                    case 1: text[at] = (char)random.Next(32, 128); break;
                    case 2: text.Replace("\"x\"", other); break;
                    case 3: text.Insert(at, other); break;
                    default: text.Replace("1", other); break;
                }
                if (text.Length > 4000) text.Length = 4000;
            }
            Try(text.ToString());
        }
    }

    static string? Try(string expression, Value? stats = null)
    {
        try
        {
            return sEvaluator.Evaluate(stats ?? Stats, JsonConditionParser.Compile(expression)).ToJson();
        }
        catch (Exception e) when (e is ParsingException or EvaluationException)
        {
            return null;
        }
    }
}
