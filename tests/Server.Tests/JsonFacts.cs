using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Server.Tests;

/// <summary>Splits a JSON document into paths and values for a <see cref="Journal"/>, which are the same in each run of a test.</summary>
/// <param name="began">Start of the test in Unix seconds. Times are written as minutes since then.</param>
/// <param name="names">Properties that identify an object in a list.</param>
/// <param name="omitted">Properties to leave out, because they repeat others or differ in each run.</param>
sealed partial class JsonFacts(long began, IReadOnlyCollection<string> names, IReadOnlyCollection<string> omitted)
{
    /// <summary>Written in place of a long ID without a name, since it is random.</summary>
    const string kRandomId = "?";

    /// <summary>Paths of lists whose items are identified by their position. These items are written without their identifying properties.</summary>
    public IReadOnlyCollection<string> Rows { get; init; } = [];

    /// <summary>Names to write instead of IDs that are different in each run.</summary>
    public Dictionary<string, string> Known { get; } = [];

    /// <summary>Returns the values in a document, each with its path. The paths begin with the given place.</summary>
    public IEnumerable<(string Place, string Value)> Look(string place, JsonNode? node) => Bare(node) switch
    {
        JsonObject thing => thing.Where(part => !omitted.Contains(part.Key)).SelectMany(part => Look($"{place} {Plain(part.Key)}".Trim(), part.Value)),
        JsonArray list when Rows.Contains(place) => list.Select((slot, i) => ($"{place} {i + 1}", WithoutName(slot))),
        JsonArray list => list.Select(thing => RowOf(place, thing)),
        _ => [(place, Written(node))],
    };

    /// <summary>
    /// Returns the path and the value of a list's item. If nothing identifies the item, the path ends with its whole content, and the value is empty.
    /// </summary>
    (string Place, string Value) RowOf(string list, JsonNode? thing)
    {
        string? name = NameOf(thing);
        return name is null ? ($"{list} {Written(thing)}", "") : ($"{list} {name}", WithoutName(thing));
    }

    /// <summary>Returns the value that identifies an item of a list; null if it has none or only a random ID.</summary>
    string? NameOf(JsonNode? thing)
    {
        if (thing is not JsonObject parts) return null;
        foreach (string property in names)
        {
            if (parts[property] is not { } id) continue;
            string name = Written(id);
            bool isRandom = name.Contains(kRandomId, StringComparison.Ordinal);
            if (!isRandom) return name;
        }
        return null;
    }

    string WithoutName(JsonNode? thing) => thing is JsonObject parts ? Written(parts, names) : Written(thing);

    /// <summary>Describes an object by its properties, without the omitted ones and those whose value is empty, a default or a random ID.</summary>
    /// <param name="identifying">Properties that are left out, too, because they identify the object; none to write them all.</param>
    string Written(JsonObject thing, IReadOnlyCollection<string> identifying)
    {
        IEnumerable<string> parts =
            from part in thing
            where !identifying.Contains(part.Key) && !omitted.Contains(part.Key)
            let text = Written(part.Value)
            where text is not ("" or kRandomId or "0" or "-1" or "false" or "[]")
            select $"{part.Key} {text}";
        return string.Join(", ", parts);
    }

    string Written(JsonNode? node)
    {
        JsonNode? value = Bare(node);
        if (value is JsonObject thing) return Written(thing, identifying: []);
        if (value is JsonArray list) return $"[{string.Join("; ", list.Select(Written))}]";
        string text = Plain(value?.ToString() ?? "");
        return Times().Replace(text, time => $"+{MinutesUntil(long.Parse(time.Value, CultureInfo.InvariantCulture))}");
    }

    long MinutesUntil(long time) => (time - began) / 60;

    /// <summary>Replaces IDs by names. Long IDs without a name are replaced by <see cref="kRandomId"/>.</summary>
    string Plain(string text) => Ids().Replace(text, id =>
    {
        if (Known.TryGetValue(id.Value, out string? name)) return name;
        return id.Length >= Secrets.kPlayerIdLength ? kRandomId : id.Value;
    });

    /// <summary>Returns 3 for {"intValue": 3}, the parsed document for a string that contains one, and any other node as it is.</summary>
    static JsonNode? Bare(JsonNode? node)
    {
        if (node is JsonObject { Count: 1 } box)
        {
            var (type, content) = box.First();
            if (content is JsonValue && type.EndsWith("Value", StringComparison.Ordinal)) return Bare(content);
        }
        if (node is JsonValue value && value.TryGetValue(out string? text) && text.StartsWith('{')) return JsonNode.Parse(text);
        return node;
    }

    /// <summary>Matches IDs of at least 30 characters, IDs of 20, such as those of players, and the short IDs of players.</summary>
    [GeneratedRegex(@"[0-9a-z]{30,}|[0-9a-z]{20}(?![0-9a-z])|\b[0-9A-Z]{8}\b")]
    private static partial Regex Ids();

    /// <summary>Matches times in Unix seconds, from November 2023 to March 2030.</summary>
    [GeneratedRegex(@"\b1[78]\d{8}\b")]
    private static partial Regex Times();
}
