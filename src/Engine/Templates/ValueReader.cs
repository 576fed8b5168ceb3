/*
 * Turns the text of a template into an object of the wanted type. TryRead unwraps nullable types
 * and calls Read, which tries the built-in types first, then a Parse method of the type, then
 * lists, and at last looks the text up as the name of content. Lists send each part back through
 * TryRead, so parts follow the same rules. Null means failure throughout, and TemplateReader
 * reports it.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>Reads plain values as templates write them: numbers, colours, lists, names of content.</summary>
static class ValueReader
{
    /// <summary>
    /// Also keeps null for types without a Parse method, so that they aren't searched again.
    /// </summary>
    static readonly ConcurrentDictionary<Type, MethodInfo?> sParsers = new();

    internal static bool TryRead(Type type, string text, out object? value)
    {
        // A float? is read as a float. No text can stand for null, since a null result counts as
        // failure.
        value = Read(Nullable.GetUnderlyingType(type) ?? type, text);
        return value is not null;
    }

    /// <summary>Element type of a list or array; null for other types.</summary>
    internal static Type? ElementOf(Type type)
    {
        if (type.IsArray) return type.GetElementType();
        if (!type.IsGenericType) return null;
        var open = type.GetGenericTypeDefinition();
        return open == typeof(List<>) || open == typeof(IList<>) || open == typeof(IReadOnlyList<>) || open == typeof(IEnumerable<>)
            ? type.GetGenericArguments()[0]
            : null;
    }

    /// <summary>
    /// "a; b;;" gives "a" and "b", and an empty text gives an empty array.
    /// </summary>
    internal static string[] SplitList(string text) => text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    static object? Read(Type type, string text)
    {
        if (type == typeof(string) || type == typeof(object)) return text;
        if (type == typeof(bool)) return text switch { "yes" => true, "no" => false, _ => null };
        // The invariant culture makes "1.5" mean the same on every machine; "1,5" fails.
        if (type == typeof(float)) return float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null;
        if (type == typeof(double)) return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null;
        if (type == typeof(int)) return int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;
        if (type == typeof(long)) return long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;
        if (type == typeof(uint)) return uint.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;
        if (type == typeof(byte)) return byte.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;
        if (type.IsEnum) return ReadEnum(type, text);
        if (type == typeof(Vector2)) return ReadPoint(text);
        // This comes before lists and content, so a Parse method takes precedence over both.
        if (sParsers.GetOrAdd(type, FindParser) is { } parser)
            return parser.Invoke(obj: null, BindingFlags.DoNotWrapExceptions, binder: null, [text], culture: null);
        if (ElementOf(type) is { } element) return ReadList(type, element, text);
        return type.IsValueType ? null : Content.Get(type, text);
    }

    static object? ReadEnum(Type type, string text)
    {
        // Case is ignored. Empty or blank text already fails here, so the first character below
        // exists.
        if (!Enum.TryParse(type, text, ignoreCase: true, out var named)) return null;
        // Enum.TryParse accepts numbers, too.
        return char.IsAsciiDigit(text.TrimStart()[0]) ? null : named;
    }

    internal static Vector2? ReadPoint(string text)
    {
        // One number fills both coordinates: "2" gives (2, 2), while "1 -3" gives (1, -3). Three
        // numbers fail.
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length is not (1 or 2) || !float.TryParse(parts[0], NumberStyles.Float, CultureInfo.InvariantCulture, out var x)) return null;
        if (parts.Length == 1) return new Vector2(x, x);
        return float.TryParse(parts[1], NumberStyles.Float, CultureInfo.InvariantCulture, out var y) ? new Vector2(x, y) : null;
    }

    static object? ReadList(Type type, Type element, string text)
    {
        // An array has its final length from the start and is filled by index; other list types,
        // interfaces included, get a List that grows.
        var parts = SplitList(text);
        var list = (System.Collections.IList)(type.IsArray
            ? Array.CreateInstance(element, parts.Length)
            : Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!);
        for (var i = 0; i < parts.Length; i++)
        {
            // One unreadable part fails the whole list: "1; x; 3" gives no int[] at all.
            if (!TryRead(element, parts[i], out var part)) return null;
            if (type.IsArray) list[i] = part;
            else list.Add(part);
        }
        return list;
    }

    /// <summary>The Parse method of a type of the engine; null if it has none.</summary>
    static MethodInfo? FindParser(Type type) =>
        SettableMembers.IsEngine(type) ? type.GetMethod("Parse", BindingFlags.Static | BindingFlags.Public, [typeof(string)]) : null;
}
