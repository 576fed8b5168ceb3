using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Rules;

/// <summary>Compares the tables of `rules` with the records that they fill. A number with a misspelt key could otherwise be read as 0.</summary>
public sealed class RulesCheck
{
    const string kVariants = Rulebook.kVariants;

    /// <summary>Key under which a table lists those of its keys that aren't checked, since no record reads them. Some are notes, for example.</summary>
    const string kUnchecked = "unchecked";

    readonly HashSet<string> mUnchecked;

    RulesCheck(JsonElement rules) =>
        mUnchecked = rules.ValueKind == JsonValueKind.Object && rules.TryGetProperty(kUnchecked, out var names)
            ? [kUnchecked, .. names.Deserialize<string[]>()!] : [];

    /// <summary>Describes unknown and missing keys, unreadable values, unmet conditions and ids that belong to no item, each with its file.</summary>
    /// <param name="sides">Further libraries with records for the tables, such as the server.</param>
    public static IEnumerable<string> FindProblems(string contentFolder, params Assembly[] sides)
    {
        var book = Rulebook.In(Path.Combine(contentFolder, "rules"));
        sides = [typeof(RulesCheck).Assembly, .. sides];
        var recordsByTable = from type in sides.SelectMany(side => side.GetTypes())
                             from table in type.GetCustomAttributes<TableAttribute>()
                             group type by table.Name into records
                             orderby records.Key
                             select records;
        var problems = recordsByTable.SelectMany(records => FindProblemsInTable(book, table: records.Key, [.. records]));
        return problems.Concat(GoodsCheck.FindProblems(contentFolder, book));
    }

    /// <param name="records">The records that the table fills. If the table is a list, each of its entries fills them.</param>
    static string[] FindProblemsInTable(Rulebook book, string table, Type[] records)
    {
        var rules = book.Find(table);
        bool isList = rules.ValueKind == JsonValueKind.Array;
        Type[] types = isList ? [.. records.Select(record => typeof(List<>).MakeGenericType(record))] : records;
        string place = $"rules/{table}.json";
        string[] keyProblems = [.. new RulesCheck(rules).Compare(rules, types, place, isWhole: true)];
        return keyProblems.Length > 0 ? keyProblems : FindBadValues(rules, types, place);
    }

    /// <summary>Finds problems in a table whose keys are right: values that can't be read, such as text for a number, and conditions that aren't met.</summary>
    static string[] FindBadValues(JsonElement rules, Type[] types, string place)
    {
        try
        {
            var records = types.Select(type => Rulebook.Parse(rules, type)).OfType<ICheckedRules>();
            return [.. records.SelectMany(record => record.FindProblems()).Select(problem => $"{place}: {problem}")];
        }
        catch (JsonException error)
        {
            return [$"{place}: {error.Path} is no such value"];
        }
    }

    /// <param name="types">All types that this JSON fills. Client and server may each read a part of it.</param>
    /// <param name="isWhole">False for a variant, which may leave out keys.</param>
    IEnumerable<string> Compare(JsonElement json, Type[] types, string place, bool isWhole)
    {
        if (json.ValueKind == JsonValueKind.Array && PartsOf(types, typeof(IEnumerable<>)) is { Length: > 0 } parts)
            return json.EnumerateArray().SelectMany((entry, i) => Compare(entry, parts, $"{place} [{i}]", isWhole));
        if (json.ValueKind != JsonValueKind.Object) return [];
        if (PartsOf(types, typeof(IDictionary<,>)) is { Length: > 0 } values)
            return json.EnumerateObject().SelectMany(entry => Compare(entry.Value, values, $"{place} {entry.Name}", isWhole));
        // An object in place of a number or text is found later, as an unreadable value.
        return types.Any(IsOfTheSystem) ? [] : CompareRecords(json, types, place, isWhole);
    }

    IEnumerable<string> CompareRecords(JsonElement json, Type[] types, string place, bool isWhole)
    {
        var byName = types.SelectMany(type => type.GetProperties()).Where(property => property.CanWrite).GroupBy(NameOf, StringComparer.OrdinalIgnoreCase);
        // Each entry takes out the properties that it fills. Those that remain have no entry.
        var unfilled = byName.ToDictionary(same => same.Key, same => same.ToArray(), StringComparer.OrdinalIgnoreCase);
        foreach (var entry in json.EnumerateObject())
        {
            unfilled.Remove(entry.Name, out var properties);
            foreach (string problem in CompareEntry(entry, properties, types, place, isWhole)) yield return problem;
        }
        if (!isWhole) yield break;
        foreach (var (name, properties) in unfilled)
            if (properties.Any(IsRequired)) yield return $"{place}: \"{name}\" is missing";
    }

    /// <param name="properties">The properties that the entry fills; null if there are none.</param>
    /// <param name="types">The records to which the entry belongs.</param>
    IEnumerable<string> CompareEntry(JsonProperty entry, PropertyInfo[]? properties, Type[] types, string place, bool isWhole)
    {
        if (properties is not null)
        {
            Type[] inner = [.. properties.Select(property => property.PropertyType).Distinct()];
            return Compare(entry.Value, inner, $"{place} {entry.Name}", isWhole);
        }
        // The records of one table all have the attribute, so the first one is enough.
        bool isTable = types[0].IsDefined(typeof(TableAttribute));
        if (isTable && entry.Name == kVariants)
            return entry.Value.EnumerateObject().SelectMany(variant => Compare(variant.Value, types, $"{place} {kVariants} {variant.Name}", isWhole: false));
        return mUnchecked.Contains(entry.Name) ? [] : [$"{place}: nobody reads \"{entry.Name}\""];
    }

    static bool IsOfTheSystem(Type type) => type.Namespace?.StartsWith(nameof(System), StringComparison.Ordinal) == true;

    static bool IsRequired(PropertyInfo property)
    {
        if (property.IsDefined(typeof(RequiredMemberAttribute))) return true;
        // The properties of a positional record come from the parameters of its constructor. Those without a default are required, unless they may be null.
        var parameter = property.DeclaringType!.GetConstructors()[0].GetParameters().FirstOrDefault(one => one.Name == property.Name);
        return parameter is { HasDefaultValue: false } && new NullabilityInfoContext().Create(parameter).WriteState != NullabilityState.Nullable;
    }

    static string NameOf(PropertyInfo property) =>
        property.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? JsonNamingPolicy.CamelCase.ConvertName(property.Name);

    /// <summary>
    /// Returns the element types of the lists among the types or, if <paramref name="kind"/> is the dictionary type, the value types of the dictionaries.
    /// </summary>
    static Type[] PartsOf(Type[] types, Type kind) => [.. types.Select(type => PartOf(type, kind)).OfType<Type>().Distinct()];

    static Type? PartOf(Type type, Type kind)
    {
        if (type == typeof(string)) return null;
        Type[] kinds = kind == typeof(IDictionary<,>) ? [kind, typeof(IReadOnlyDictionary<,>)] : [kind];
        return type.GetInterfaces().Append(type)
            .FirstOrDefault(one => one.IsGenericType && kinds.Contains(one.GetGenericTypeDefinition()))?.GetGenericArguments()[^1];
    }
}
