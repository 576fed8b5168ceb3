using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Rules;

/// <summary>Reads the tables of `content/rules` as records. An event may use a variant, which changes some numbers of a table.</summary>
/// <param name="textOf">Returns the text of a table's file. The argument is the name of the table.</param>
public sealed class Rulebook(Func<string, string> textOf)
{
    internal const string kVariants = "variants";

    static readonly JsonSerializerOptions kOptions = new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        RespectNullableAnnotations = true,
    };

    readonly ConcurrentDictionary<(string Table, string? Variant), JsonElement> mTables = new();

    /// <summary>Opens the tables in a folder.</summary>
    public static Rulebook In(string rulesFolder) => new(name => File.ReadAllText(Path.Combine(rulesFolder, name + ".json")));

    /// <summary>Reads a record that belongs to a single table.</summary>
    public T Read<T>() => Parse<T>(Find(TableOf(typeof(T))));

    /// <summary>Reads a record that several tables can fill.</summary>
    public T Read<T>(string table, string? variant)
    {
        if (!TablesOf(typeof(T)).Contains(table))
            throw new InvalidOperationException($"{typeof(T).Name} must be marked as the table \"{table}\", or nobody checks its keys");
        return Parse<T>(Find(table, variant));
    }

    /// <summary>Returns the whole table. If the table describes the variant, the variant's changes are merged in.</summary>
    public JsonElement Find(string table, string? variant = null) =>
        mTables.GetOrAdd((table, variant), key => key.Variant is null ? ReadTable(key.Table) : MergeVariant(key.Table, key.Variant));

    JsonElement ReadTable(string table)
    {
        using var document = JsonDocument.Parse(textOf(table), new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        return document.RootElement.Clone();
    }

    JsonElement MergeVariant(string table, string variant)
    {
        JsonElement rules = Find(table);
        if (rules.ValueKind != JsonValueKind.Object || !rules.TryGetProperty(kVariants, out JsonElement variants)) return rules;
        if (!variants.TryGetProperty(variant, out JsonElement changes)) return rules;
        JsonObject merged = JsonObject.Create(rules)!;
        Merge(merged, changes);
        return JsonSerializer.SerializeToElement(merged);
    }

    /// <summary>Returns as JSON the entries of a table that clients need: those that records of this library read. The rest is for the server.</summary>
    public string WriteForClients(string table, string? variant)
    {
        var records = typeof(Rulebook).Assembly.GetTypes().Where(type => TablesOf(type).Contains(table));
        var names = records.SelectMany(type => type.GetProperties()).Select(property => property.Name);
        var shared = names.ToHashSet(StringComparer.OrdinalIgnoreCase);
        var entries = Find(table, variant).EnumerateObject().Where(entry => shared.Contains(entry.Name));
        return JsonSerializer.Serialize(entries.ToDictionary(entry => entry.Name, entry => entry.Value));
    }

    /// <summary>Returns a table as JSON, with only those entries that the record has a property for.</summary>
    public string WriteForClients<T>() => JsonSerializer.Serialize(Read<T>(), kOptions);

    /// <summary>Reads a table that a server has sent. Entries that an older server doesn't know yet are taken from this rulebook.</summary>
    public T Complete<T>(JsonElement sent)
    {
        var completed = JsonNode.Parse(sent.GetRawText());
        JsonElement ownTable = Find(TableOf(typeof(T)));
        var own = JsonNode.Parse(ownTable.GetRawText());
        AddMissing(completed, own, typeof(T));
        return completed.Deserialize<T>(kOptions) ?? Read<T>();
    }

    /// <summary>Reads a record from JSON. Upper and lower case in names don't matter.</summary>
    public static T Parse<T>(JsonElement rules) => (T)Parse(rules, typeof(T));

    public static object Parse(JsonElement rules, Type type) =>
        rules.Deserialize(type, kOptions) ?? throw new InvalidDataException($"There are no numbers for {type.Name}");

    public static string TableOf(Type record) => TablesOf(record).Single();

    static IEnumerable<string> TablesOf(Type record) => record.GetCustomAttributes<TableAttribute>().Select(table => table.Name);

    /// <summary>
    /// Adds the entries of our own table that a sent one lacks. Lists and most dictionaries stay as sent, since an entry may be missing on purpose.
    /// </summary>
    /// <param name="type">Type as which the table is read: a record or a dictionary.</param>
    static void AddMissing(JsonNode? sent, JsonNode? own, Type type)
    {
        if (sent is not JsonObject sentEntries || own is not JsonObject ownEntries) return;
        Type? valueType = ValueTypeOf(type);
        bool isRecord = valueType is null;
        bool needsAllEntries = isRecord || NeedsAllKeys(valueType!);
        foreach (var (name, ownEntry) in ownEntries)
        {
            if (sentEntries.TryGetPropertyValue(name, out var sentEntry))
            {
                Type entryType = isRecord ? TypeOf(name, type) : valueType!;
                AddMissing(sentEntry, ownEntry, entryType);
            }
            else if (needsAllEntries) sentEntries[name] = ownEntry?.DeepClone();
        }
    }

    /// <summary>Type of the values in a dictionary; null for other types.</summary>
    static Type? ValueTypeOf(Type type)
    {
        return type.GetInterfaces().Append(type).FirstOrDefault(IsDictionary)?.GetGenericArguments()[1];

        static bool IsDictionary(Type one)
        {
            if (!one.IsGenericType) return false;
            var kind = one.GetGenericTypeDefinition();
            return kind == typeof(IReadOnlyDictionary<,>) || kind == typeof(IDictionary<,>);
        }
    }

    /// <summary>
    /// Whether dictionaries with this type of values need all their keys. The game looks up fractional numbers (times, distances, points) and records without
    /// checking that they exist.
    /// </summary>
    static bool NeedsAllKeys(Type valueType)
    {
        bool areFractional = valueType == typeof(double) || valueType == typeof(float);
        bool areRecords = valueType.IsClass && valueType.Assembly == typeof(Rulebook).Assembly;
        return areFractional || areRecords;
    }

    /// <summary>Type of a record's entry; <see cref="object"/> if the record has no such property.</summary>
    static Type TypeOf(string entry, Type record) =>
        record.GetProperty(entry, BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase)?.PropertyType ?? typeof(object);

    static void Merge(JsonObject into, JsonElement changes)
    {
        foreach (JsonProperty change in changes.EnumerateObject())
        {
            if (change.Value.ValueKind == JsonValueKind.Object && into[change.Name] is JsonObject inner) Merge(inner, change.Value);
            else into[change.Name] = JsonNode.Parse(change.Value.GetRawText());
        }
    }
}
