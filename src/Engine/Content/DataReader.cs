/*
 * Turns JSON into .NET objects of a requested type. ReadFile parses a file and hands its root to
 * Read, which chooses by the kind of JSON; ReadList and ReadRecord call Read again for each nested
 * part. Problems go to TemplateProblems together with a place that grows on the way down, and
 * reading goes on with the next part. Null therefore means either a JSON null or something
 * unreadable.
 */
using System.Collections;
using System.Text.Json;

namespace Engine;

/// <summary>Reads data records from JSON. Images, colours and curves are written as in templates.</summary>
static class DataReader
{
    internal static object? ReadFile(string file, Type type)
    {
        var shortPath = Path.GetRelativePath(ContentFiles.Root, file);
        try
        {
            // The document is disposed on return, so everything must be read from its elements
            // before that.
            using var json = JsonDocument.Parse(File.ReadAllText(file), new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            return Read(json.RootElement, type, shortPath);
        }
        catch (JsonException error)
        {
            TemplateProblems.Add($"{shortPath}: {error.Message}");
            return null;
        }
    }

    internal static object? Read(JsonElement json, Type type, string place)
    {
        // A nullable type such as int? is read as int, since a boxed value is the same for both.
        type = Nullable.GetUnderlyingType(type) ?? type;
        switch (json.ValueKind)
        {
            case JsonValueKind.Null: return null;
            case JsonValueKind.True or JsonValueKind.False when type == typeof(bool): return json.GetBoolean();
            case JsonValueKind.Number when type.IsEnum: return Enum.ToObject(type, json.GetInt64());
            case JsonValueKind.String or JsonValueKind.Number or JsonValueKind.True or JsonValueKind.False:
                // Numbers reach ValueReader exactly as they are written: 1.50 arrives as "1.50".
                var text = json.ValueKind == JsonValueKind.String ? json.GetString()! : json.GetRawText();
                if (ValueReader.TryRead(type, text, out var plain)) return plain;
                TemplateProblems.Add($"{place}: \"{text}\" is no {type.Name}");
                return null;
            case JsonValueKind.Array: return ReadList(json, type, place);
            default: return ReadRecord(json, type, place);
        }
    }

    static object? ReadList(JsonElement json, Type type, string place)
    {
        if (ValueReader.ElementOf(type) is not { } element)
        {
            TemplateProblems.Add($"{place}: {type.Name} is no list");
            return null;
        }
        // ToArray runs the reading once, so that no problem is reported twice. An unreadable part
        // stays as null and keeps its position; in an array of int it becomes 0.
        var parts = json.EnumerateArray().Select((part, i) => Read(part, element, $"{place}[{i}]")).ToArray();
        if (type.IsArray)
        {
            var array = Array.CreateInstance(element, parts.Length);
            for (var i = 0; i < parts.Length; i++) array.SetValue(parts[i], i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
        foreach (var part in parts) list.Add(part);
        return list;
    }

    static object? ReadRecord(JsonElement json, Type type, string place)
    {
        // A struct passes without a declared constructor, since Activator can create its default
        // value.
        if (type.GetConstructor(Type.EmptyTypes) is null && !type.IsValueType)
        {
            TemplateProblems.Add($"{place}: {type.Name} can't be read");
            return null;
        }
        var record = Activator.CreateInstance(type)!;
        if (record is IDictionary map)
        {
            var valueType = type.GetGenericArguments()[1];
            foreach (var entry in json.EnumerateObject()) map[entry.Name] = Read(entry.Value, valueType, $"{place}/{entry.Name}");
            return record;
        }
        foreach (var entry in json.EnumerateObject())
        {
            if (SettableMembers.Of(type).Find(entry.Name) is not { } member)
            {
                TemplateProblems.Add($"{place}: {type.Name} has no {entry.Name}");
                continue;
            }
            // Reports a name without content only while ContentCheck runs. The text is still set
            // below.
            if (entry.Value.ValueKind == JsonValueKind.String && ContentCheck.FaultOf(member, entry.Value.GetString()!) is { } fault)
                TemplateProblems.Add($"{place}/{fault}");
            // A null result isn't set, so the member keeps the value that the new record gave it.
            if (Read(entry.Value, member.Type, $"{place}/{entry.Name}") is { } value) member.Set(record, value);
        }
        return record;
    }
}
