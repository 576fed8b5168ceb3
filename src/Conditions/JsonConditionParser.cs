/*
 * Turns the JSON text of a condition into a tree of nodes. Compile parses the text and hands the
 * root to Create, which picks a builder by the operator's name. The builder checks the shape of
 * the operand, builds the nodes inside it by calling back into BuildOperand or Create, and then
 * makes its own node. Only the form of the JSON is checked here, not whether a field exists or an
 * operator suits its operands. The class keeps no state between calls.
 */
using System.Text.Json;
using System.Text.RegularExpressions;
using Conditions.Nodes;
using Convert = Conditions.Nodes.Convert;
using Regex = Conditions.Nodes.Regex;

namespace Conditions;

/// <summary>Reads conditions such as <c>{"#gte":[{"#field":"match.kills"},3]}</c>.</summary>
public static partial class JsonConditionParser
{
    /// <exception cref="ParsingException">The text isn't a valid condition.</exception>
    public static Node Compile(string condition)
    {
        try
        {
            // Deserializing gives an element that isn't tied to a disposable JsonDocument, so
            // nodes may hold on to parts of it. The text "null" passes this step as an element of
            // kind Null and is refused by Create.
            return Create(JsonSerializer.Deserialize<JsonElement>(condition));
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or ArgumentException or FormatException)
        {
            // Malformed JSON, a null argument and broken surrogate escapes, on which GetString
            // throws InvalidOperationException, reach the caller as one type this way. Callers of
            // Create get such exceptions unwrapped.
            throw new ParsingException(e);
        }
    }

    /// <summary>Creates a node from an object whose only property is an operator.</summary>
    public static Node Create(JsonElement val)
    {
        // The kind is tested first because GetPropertyCount throws on anything but an object.
        // Operands that come through BuildOperator skip this count.
        if (val.ValueKind != JsonValueKind.Object || val.GetPropertyCount() != 1) throw new ParsingException();
        return Create(FirstOf(val));
    }

    /// <summary>
    /// Names must match exactly, including case. The two constant operators at the end don't look
    /// at their operand, so any value may stand there.
    /// </summary>
    public static Node Create(JsonProperty property) => property.Name switch
    {
        "#and" => BuildNaryOperator(property, children => new And(children)),
        "#or" => BuildNaryOperator(property, children => new Or(children)),
        "#not" => BuildUnaryOperator(property, value => new Not(value)),
        "#isnull" => BuildUnaryOperator(property, value => new IsNull(value)),
        "#eq" => BuildBinaryOperator(property, (first, second) => new Equal(first, second)),
        "#ne" => BuildBinaryOperator(property, (first, second) => new NotEqual(first, second)),
        "#gt" => BuildBinaryOperator(property, (left, right) => new Greater(left, right)),
        "#gte" => BuildBinaryOperator(property, (left, right) => new GreaterEqual(left, right)),
        "#lt" => BuildBinaryOperator(property, (left, right) => new Lesser(left, right)),
        "#lte" => BuildBinaryOperator(property, (left, right) => new LesserEqual(left, right)),
        "#in" => BuildInOperator(property),
        "#exists" => BuildStringOperator(property, path => new Exists(path)),
        "#field" => BuildStringOperator(property, path => new Field(path)),
        "#add" => BuildNaryOperator(property, children => new Add(children)),
        "#subtract" => BuildNaryOperator(property, children => new Subtract(children)),
        "#multiply" => BuildNaryOperator(property, children => new Multiply(children)),
        "#divide" => BuildNaryOperator(property, children => new Divide(children)),
        "#mod" => BuildBinaryOperator(property, (dividend, divisor) => new Mod(dividend, divisor)),
        "#round" => BuildBinaryOperator(property, (value, digits) => new Round(value, digits)),
        "#ceil" => BuildUnaryOperator(property, value => new Ceil(value)),
        "#floor" => BuildUnaryOperator(property, value => new Floor(value)),
        "#size" => BuildListOperator(property, path => new Size(path), array => new Size(array)),
        "#avg" => BuildListOperator(property, path => new Average(path), array => new Average(array)),
        "#sum" => BuildListOperator(property, path => new Sum(path), array => new Sum(array)),
        "#min" => BuildListOperator(property, path => new Min(path), array => new Min(array)),
        "#max" => BuildListOperator(property, path => new Max(path), array => new Max(array)),
        "#first" => BuildListOperator(property, path => new First(path), array => new First(array)),
        "#last" => BuildListOperator(property, path => new Last(path), array => new Last(array)),
        "#where" => BuildWhereOperator(property),
        "#contains" => BuildContainsOperator(property),
        "#concat" => BuildConcatenateOperator(property),
        "#regex" => BuildRegexOperator(property),
        "#convert" => BuildConvertOperator(property),
        "#ifelse" => BuildTernaryOperator(property, (condition, yes, no) => new Ternary(condition, yes, no)),
        "#pipeline" => BuildNaryOperator(property, stages => new Pipeline(stages)),
        "#date" => BuildStringOperator(property, format => new Date(format)),
        "#time" => BuildLongOperator(property, offset => new Time(offset)),
        "#alwaystrue" => new AlwaysTrue(),
        "#alwaysfalse" => new AlwaysFalse(),
        _ => throw new ParsingException(),
    };

    /// <summary>Creates a node from an operand. An object is an operator; anything else is a constant.</summary>
    public static Node BuildOperand(JsonElement operand) => operand.ValueKind == JsonValueKind.Object ? BuildOperator(operand) : BuildConstant(operand);

    /// <summary>
    /// Everything below this point is data: in {"#eq":[{"#field":"a"},[{"#field":"b"}]]} the inner
    /// list becomes a constant holding an object with the key "#field", not a field lookup. Null
    /// has no constant and is refused, and so is a text that IsDate accepts, because it falls
    /// through to the last case.
    /// </summary>
    public static Constant BuildConstant(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.True or JsonValueKind.False => new(value.GetBoolean()),
        JsonValueKind.Number => BuildNumber(value),
        JsonValueKind.String when !IsDate(value) => new(value.GetString()!),
        JsonValueKind.Array => new(value.EnumerateArray().Select(BuildConstant)),
        JsonValueKind.Object => new(value.EnumerateObject().Select(property => KeyValuePair.Create(property.Name, BuildConstant(property.Value)))),
        _ => throw new ParsingException(),
    };

    /// <summary>Creates a node with one operand, which must be an object whose only property is an operator.</summary>
    static Node BuildUnaryOperator(JsonProperty property, Func<Node, Node> creator) => creator(Create(property.Value));

    /// <summary>
    /// Creates a node with two operands. They stand in a list or, if the first one is a field, in an object: <c>{"#eq":{"map":3}}</c> is short for
    /// <c>{"#eq":[{"#field":"map"},3]}</c>.
    /// </summary>
    static Node BuildBinaryOperator(JsonProperty property, Func<Node, Node, Node> creator)
    {
        // In the short form the property name is taken as a field path even if it starts with "#",
        // and only the first property counts: {"#gte":{"kills":3,"deaths":1}} compares just kills.
        if (property.Value.ValueKind == JsonValueKind.Object)
        {
            var shorthand = FirstOf(property.Value);
            return creator(new Field(shorthand.Name), BuildOperand(shorthand.Value));
        }
        Expect(property.Value, length: 2);
        // The first operand must be an operator, the second may be a constant.
        // [{"#field":"map"},3] is accepted, while [3,{"#field":"map"}] is refused.
        return creator(BuildOperator(property.Value[0]), BuildOperand(property.Value[1]));
    }

    static Node BuildTernaryOperator(JsonProperty property, Func<Node, Node, Node, Node> creator)
    {
        // There is no short form here. The condition must be an operator, but both results may be
        // constants, as in [{"#gte":{"kills":3}},"high","low"].
        Expect(property.Value, length: 3);
        return creator(BuildOperator(property.Value[0]), BuildOperand(property.Value[1]), BuildOperand(property.Value[2]));
    }

    static Node BuildNaryOperator(JsonProperty property, Func<Node[], Node> creator)
    {
        if (property.Value.ValueKind != JsonValueKind.Array) throw new ParsingException();
        // The spread builds the operands at once and in order, so a bad one fails here. Constants
        // are allowed in each position, and an empty list passes this method.
        return creator([.. property.Value.EnumerateArray().Select(BuildOperand)]);
    }

    static In BuildInOperator(JsonProperty property)
    {
        // {"#in":{"map":[1,2]}} becomes a search for the field map in the list 1, 2.
        if (property.Value.ValueKind == JsonValueKind.Object)
        {
            var shorthand = FirstOf(property.Value);
            return BuildIn(new Field(shorthand.Name), shorthand.Value);
        }
        Expect(property.Value, length: 2);
        return BuildIn(BuildOperator(property.Value[0]), property.Value[1]);
    }

    /// <summary>
    /// A literal list is handed over as raw JSON elements. It doesn't go through BuildConstant, so
    /// that method's refusal of null and dates doesn't apply. Candidates that aren't a list must be
    /// an operator.
    /// </summary>
    static In BuildIn(Node value, JsonElement candidates) => candidates.ValueKind == JsonValueKind.Array
        ? new In(value, [.. candidates.EnumerateArray()])
        : new In(value, BuildOperator(candidates));

    /// <summary>
    /// A text is the path of the list, as in {"#size":"players"}; otherwise an operator has to
    /// supply the list. A literal list is refused, since BuildOperator takes only objects.
    /// </summary>
    static Node BuildListOperator(JsonProperty property, Func<string, Node> stringCreator, Func<Node, Node> nodeCreator) =>
        property.Value.ValueKind == JsonValueKind.String ? stringCreator(property.Value.GetString()!) : nodeCreator(BuildOperator(property.Value));

    static Node BuildWhereOperator(JsonProperty property)
    {
        // The list form names the array first, but Where takes the condition first, hence the
        // swap. In the short form the name is the array's path:
        // {"#where":{"players":{"#gte":{"kills":3}}}} keeps the same order of meaning, array
        // before condition.
        if (property.Value.ValueKind != JsonValueKind.Object) return BuildBinaryOperator(property, (array, condition) => new Where(condition, array));
        var shorthand = FirstOf(property.Value);
        return new Where(BuildOperator(shorthand.Value), shorthand.Name);
    }

    static Node BuildContainsOperator(JsonProperty property)
    {
        // The two forms differ in what they accept as the value sought: [{"#field":"tags"},"red"]
        // may use a constant, whereas the short form {"tags":...} needs an operator after the
        // path.
        if (property.Value.ValueKind != JsonValueKind.Object) return BuildBinaryOperator(property, (array, value) => new Contains(value, array));
        var shorthand = FirstOf(property.Value);
        return new Contains(BuildOperator(shorthand.Value), shorthand.Name);
    }

    static Node BuildStringOperator(JsonProperty property, Func<string, Node> creator)
    {
        if (property.Value.ValueKind != JsonValueKind.String) throw new ParsingException();
        return creator(property.Value.GetString()!);
    }

    static Node BuildLongOperator(JsonProperty property, Func<long, Node> creator)
    {
        // TryGetInt64 throws on other kinds of value, so the kind is tested before it. 3600
        // passes; 3600.0, 36e2 and numbers beyond the range of a long are refused.
        if (property.Value.ValueKind != JsonValueKind.Number || !IsWhole(property.Value)) throw new ParsingException();
        return property.Value.TryGetInt64(out long value) ? creator(value) : throw new ParsingException();
    }

    /// <summary>
    /// An object is a single operator here, not the short form with a field name:
    /// {"#concat":{"#field":"names"}} reads the field names.
    /// </summary>
    static Node BuildConcatenateOperator(JsonProperty property) => property.Value.ValueKind == JsonValueKind.Object
        ? new Concatenate(BuildOperator(property.Value))
        : BuildNaryOperator(property, values => new Concatenate(values));

    /// <summary>Creates a node from a field and its pattern, such as <c>{"#regex":{"name":"^A"}}</c>.</summary>
    static Regex BuildRegexOperator(JsonProperty property)
    {
        var search = FirstOf(property.Value);
        var pattern = search.Value;
        // The pattern bypasses BuildConstant, so a text that looks like a date is allowed.
        // ToString gives a number as written, so 10 becomes the pattern "10", but true becomes
        // "True" with a capital letter.
        bool isPlain = pattern.ValueKind is JsonValueKind.String or JsonValueKind.Number or JsonValueKind.True or JsonValueKind.False;
        if (!isPlain) throw new ParsingException();
        return new Regex(pattern.ToString(), new Field(search.Name));
    }

    static Convert BuildConvertOperator(JsonProperty property)
    {
        // The name of the type comes first and must be a text; this method doesn't check whether
        // such a type exists. The value after it may be a constant or an operator.
        Expect(property.Value, length: 2);
        var dataType = property.Value[0];
        if (dataType.ValueKind != JsonValueKind.String) throw new ParsingException();
        return new Convert(dataType.GetString()!, BuildOperand(property.Value[1]));
    }

    /// <summary>Creates a node from the first property of an object. Other properties are ignored.</summary>
    static Node BuildOperator(JsonElement value) => Create(FirstOf(value));

    static JsonProperty FirstOf(JsonElement value)
    {
        // Takes the first property in the order of the text. An empty object has none and ends at
        // the last throw.
        if (value.ValueKind != JsonValueKind.Object) throw new ParsingException();
        foreach (var property in value.EnumerateObject()) return property;
        throw new ParsingException();
    }

    static void Expect(JsonElement value, int length)
    {
        // The order of the tests matters: GetArrayLength throws InvalidOperationException if the
        // value isn't a list.
        if (value.ValueKind != JsonValueKind.Array || value.GetArrayLength() != length) throw new ParsingException();
    }

    static Constant BuildNumber(JsonElement value)
    {
        // The notation and then the size decide the type: 3 becomes an int, 3000000000 a long and
        // 3.0 a double. A whole number too large for a long is refused instead of being rounded to
        // a double.
        if (!IsWhole(value)) return new(value.GetDouble());
        if (value.TryGetInt32(out int small)) return new(small);
        return value.TryGetInt64(out long great) ? new(great) : throw new ParsingException();
    }

    /// <summary>
    /// Judges the spelling, not the value, so 1e2 doesn't count as whole although it equals 100.
    /// </summary>
    static bool IsWhole(JsonElement number) => number.GetRawText().AsSpan().IndexOfAny(".eE") < 0;

    /// <summary>Whether a text is a date. Such texts are refused, since conditions have no type for dates.</summary>
    static bool IsDate(JsonElement value)
    {
        string text = value.GetString()!;
        // Only a date with a time counts, such as "2024-01-31T10:00:00". A date alone is an ordinary text.
        bool looksLikeDate = text.Length is >= 19 and <= 40 && char.IsAsciiDigit(text[0]) && text[10] == 'T';
        // The parser has the last word on the first form: "2024-13-31T10:00:00" has the right look
        // but no valid month, so it stays a text. The length test also keeps text[10] within
        // range.
        return (looksLikeDate && value.TryGetDateTimeOffset(out _)) || WrappedDate().IsMatch(text);
    }

    /// <summary>
    /// Matches texts such as "/Date(0)/" and "/Date(-5)/". \z is stricter than $, which would also
    /// accept a line break at the end. With a time zone offset, as in "/Date(0+0100)/", the text
    /// doesn't match.
    /// </summary>
    [GeneratedRegex(@"^/Date\(-?[0-9]+\)/\z")]
    private static partial System.Text.RegularExpressions.Regex WrappedDate();
}
