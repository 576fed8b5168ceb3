using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Server.Tests;

/// <summary>Splits a JSON document into paths and values for a <see cref="Journal"/>, which are the same in each run of a test.</summary>
/// <param name="began">Start of the test in Unix seconds. Times are written as minutes since then.</param>
/// <param name="names">Properties that identify an object in a list.</param>
/// <param name="noNews">Properties to leave out, because they repeat others or differ in each run.</param>
sealed partial class JsonFacts(long began, IReadOnlyCollection<string> names, IReadOnlyCollection<string> noNews)
{
    /// <summary>Paths of lists whose items are identified by their position.</summary>
    public IReadOnlyCollection<string> Rows { get; init; } = [];

    /// <summary>Names to write instead of IDs that are different in each run.</summary>
    public Dictionary<string, string> Known { get; } = [];

    public IEnumerable<(string, string)> Look(string place, JsonNode? node) => Bare(node) switch
    {
        JsonObject thing => thing.Where(part => !noNews.Contains(part.Key)).SelectMany(part => Look($"{place} {Plain(part.Key)}".Trim(), part.Value)),
        JsonArray list when Rows.Contains(place) => list.Select((slot, i) => ($"{place} {i + 1}", WithoutName(slot))),
        JsonArray list => list.Select(thing => RowOf(place, thing)),
        _ => [(place, Written(node))],
    };

    (string, string) RowOf(string list, JsonNode? thing)
    {
        string? name = NameOf(thing);
        return name is null ? ($"{list} {Written(thing)}", "") : ($"{list} {name}", WithoutName(thing));
    }

    /// <summary>Returns the value that identifies an item of a list; null if it has none or only a random ID.</summary>
    string? NameOf(JsonNode? thing) =>
        names.Select(name => (thing as JsonObject)?[name]).Where(id => id is not null).Select(id => Written(id)).FirstOrDefault(id => !id.Contains('?'));

    string WithoutName(JsonNode? thing) => thing is JsonObject parts ? Written(parts, names) : Written(thing);

    /// <summary>Writes only the properties that don't have their default value.</summary>
    string Written(JsonObject thing, IReadOnlyCollection<string> leftOut) => string.Join(", ",
        thing.Where(part => !leftOut.Contains(part.Key) && !noNews.Contains(part.Key)).Select(part => (part.Key, Text: Written(part.Value)))
            .Where(part => part.Text is not ("" or "?" or "0" or "-1" or "false" or "[]")).Select(part => $"{part.Key} {part.Text}"));

    string Written(JsonNode? node)
    {
        if (Bare(node) is JsonObject thing) return Written(thing, []);
        if (Bare(node) is JsonArray list) return $"[{string.Join("; ", list.Select(Written))}]";
        return Times().Replace(Plain(Bare(node)?.ToString() ?? ""), time => $"+{(long.Parse(time.Value, CultureInfo.InvariantCulture) - began) / 60}");
    }

    string Plain(string text) => Ids().Replace(text, id => Known.GetValueOrDefault(id.Value, id.Length >= Secrets.kPlayerIdLength ? "?" : id.Value));

    /// <summary>Returns the value from an object that only states its type, or the document that is stored in a string.</summary>
    static JsonNode? Bare(JsonNode? node) => node switch
    {
        JsonObject { Count: 1 } box when box.First() is { Value: JsonValue value } only && only.Key.EndsWith("Value", StringComparison.Ordinal) => Bare(value),
        JsonValue value when value.TryGetValue(out string? text) && text.StartsWith('{') => JsonNode.Parse(text),
        _ => node,
    };

    /// <summary>Matches random IDs: long ones that nobody can guess, and short ones that players give each other.</summary>
    [GeneratedRegex(@"[0-9a-z]{30,}|[0-9a-z]{20}(?![0-9a-z])|\b[0-9A-Z]{8}\b")]
    private static partial Regex Ids();

    [GeneratedRegex(@"\b1[78]\d{8}\b")]
    private static partial Regex Times();
}
