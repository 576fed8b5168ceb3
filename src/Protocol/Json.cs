/*
 * Turns JSON text into plain .NET values and back, and gives ConfigHash its rules for writing
 * names and values. Reading parses the text, then ToValue copies the tree recursively into
 * dictionaries, lists and simple values. Writing goes through Append, which picks a form by
 * runtime type and calls itself for nested values, all into one StringBuilder. Both directions
 * share one rule: a number with a point or an exponent is a fraction, and other numbers are
 * integers. So 5 comes back as a long and 5.0 as a double.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Protocol;

/// <summary>Reads and writes JSON, and keeps integers apart from fractions.</summary>
public static class Json
{
    /// <summary>Reads a JSON object, with its members in the order of the text. Returns null if the text is no JSON object.</summary>
    public static Dictionary<string, object?>? ReadObject(string? text) => Read(text) as Dictionary<string, object?>;

    /// <summary>
    /// Reads a value as string, long, double, bool, null, <c>Dictionary&lt;string, object?&gt;</c> or <c>List&lt;object?&gt;</c>. Also returns null
    /// if the text is no valid JSON.
    /// </summary>
    public static object? Read(string? text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return null;
        try
        {
            using var document = JsonDocument.Parse(text);
            // ToValue copies everything, since the elements can't be used once the document is
            // disposed at the end of this block.
            return ToValue(document.RootElement);
        }
        // InvalidOperationException is thrown for an escape sequence that is only half of a character.
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    public static object? ToValue(JsonElement element)
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                var members = new Dictionary<string, object?>();
                // If a name occurs twice, the last value wins: {"a":1,"a":2} gives a = 2.
                foreach (var member in element.EnumerateObject())
                    members[member.Name] = ToValue(member.Value);
                return members;
            case JsonValueKind.Array:
                return element.EnumerateArray().Select(ToValue).ToList();
            case JsonValueKind.String:
                return element.GetString();
            case JsonValueKind.Number:
                // A whole number beyond 64 bits, such as 9223372036854775808, fails TryGetInt64
                // and becomes a double, with loss of digits.
                if (IsWhole(element) && element.TryGetInt64(out var whole))
                    return whole;
                double number = element.GetDouble();
                // For example, 1e999 becomes infinity, which Write couldn't write again. Read
                // catches this exception and returns null, but it reaches other callers of
                // ToValue.
                if (!double.IsFinite(number))
                    throw new JsonException("a number is too large");
                return number;
            case JsonValueKind.True:
            case JsonValueKind.False:
                return element.GetBoolean();
            default:
                return null;
        }
    }

    /// <summary>Writes a value as compact JSON. Throws if its type has no JSON form.</summary>
    public static string Write(object? value)
    {
        var text = new StringBuilder();
        Append(text, value);
        return text.ToString();
    }

    internal static void Append(StringBuilder text, object? value)
    {
        // The order of the cases matters: strings and dictionaries are also IEnumerable, so they
        // must be matched before it, or they would be written as arrays.
        switch (value)
        {
            case null: text.Append("null"); break;
            case string s: AppendText(text, s); break;
            case bool b: text.Append(b ? "true" : "false"); break;
            case double d: AppendFraction(text, d); break;
            case float f: AppendFraction(text, f); break;
            // Enums are written as their number, not their name.
            case Enum e: text.Append(e.ToString("D")); break;
            case sbyte or byte or short or ushort or int or uint or long or ulong or decimal:
                text.Append(((IFormattable)value).ToString(null, CultureInfo.InvariantCulture));
                break;
            case JsonElement element: AppendElement(text, element); break;
            case IDictionary members: AppendMembers(text, members); break;
            case IEnumerable items: AppendItems(text, items); break;
            default: throw new ArgumentException($"{value.GetType().Name} has no JSON form", nameof(value));
        }
    }

    internal static void AppendText(StringBuilder text, string value)
    {
        text.Append('"');
        foreach (var c in value)
        {
            switch (c)
            {
                case '"': text.Append("\\\""); break;
                case '\\': text.Append("\\\\"); break;
                case '\b': text.Append("\\b"); break;
                case '\f': text.Append("\\f"); break;
                case '\n': text.Append("\\n"); break;
                case '\r': text.Append("\\r"); break;
                case '\t': text.Append("\\t"); break;
                // Control characters, and the line breaks beyond ASCII.
                case < ' ' or '\u0085' or '\u2028' or '\u2029':
                    text.Append("\\u").Append(((int)c).ToString("x4", CultureInfo.InvariantCulture));
                    break;
                default: text.Append(c); break;
            }
        }
        text.Append('"');
    }

    /// <summary>
    /// Judges the spelling, not the value: 1.0 and 1e3 count as fractions.
    /// </summary>
    internal static bool IsWhole(JsonElement number) => number.GetRawText().AsSpan().IndexOfAny('.', 'e', 'E') < 0;

    /// <summary>
    /// Fractions take the detour through ToValue to get one spelling: 1.50 becomes 1.5, and 1e3
    /// becomes 1000.0. ConfigHash relies on this for its simple values.
    /// </summary>
    static void AppendElement(StringBuilder text, JsonElement element)
    {
        // Whole numbers beyond 64 bits keep all their digits.
        if (element.ValueKind == JsonValueKind.Number && IsWhole(element))
            text.Append(element.GetRawText());
        else
            Append(text, ToValue(element));
    }

    static void AppendMembers(StringBuilder text, IDictionary members)
    {
        text.Append('{');
        var first = true;
        // Enumerated through the non-generic interface, even a generic dictionary yields
        // DictionaryEntry. The members keep the order in which the dictionary returns them.
        foreach (DictionaryEntry member in members)
        {
            if (!first)
                text.Append(',');
            first = false;
            AppendText(text, Convert.ToString(member.Key, CultureInfo.InvariantCulture) ?? "");
            text.Append(':');
            Append(text, member.Value);
        }
        text.Append('}');
    }

    static void AppendItems(StringBuilder text, IEnumerable items)
    {
        text.Append('[');
        var first = true;
        foreach (var item in items)
        {
            if (!first)
                text.Append(',');
            first = false;
            Append(text, item);
        }
        text.Append(']');
    }

    /// <summary>
    /// Tries 15 digits first and takes 17 only if those don't parse back to the same value. So 0.1
    /// stays 0.1, while 0.1 + 0.2 needs 0.30000000000000004.
    /// </summary>
    static void AppendFraction(StringBuilder text, double value)
    {
        var shortest = value.ToString("G15", CultureInfo.InvariantCulture);
        var isExact = double.Parse(shortest, CultureInfo.InvariantCulture).Equals(value);
        AppendWithPoint(text, value, isExact ? shortest : value.ToString("G17", CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// Floats need their own digits: widened to double, 0.1f would be written as
    /// 0.10000000149011612.
    /// </summary>
    static void AppendFraction(StringBuilder text, float value)
    {
        var shortest = value.ToString("G7", CultureInfo.InvariantCulture);
        var isExact = float.Parse(shortest, CultureInfo.InvariantCulture).Equals(value);
        AppendWithPoint(text, value, isExact ? shortest : value.ToString("G9", CultureInfo.InvariantCulture));
    }

    // Appends ".0" to a number without a fraction, since it would otherwise be read back as an integer.
    static void AppendWithPoint(StringBuilder text, double value, string digits)
    {
        if (!double.IsFinite(value))
            throw new ArgumentException("JSON knows neither NaN nor infinity", nameof(value));
        text.Append(digits);
        // 5 becomes 5.0, but 1E+20 stays as it is, since its exponent already marks it as a
        // fraction for IsWhole.
        if (digits.AsSpan().IndexOfAny('.', 'E') < 0)
            text.Append(".0");
    }
}
