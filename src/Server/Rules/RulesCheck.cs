/*
 * Walks each rules table alongside the record type whose TableAttribute names it, and reports keys
 * without a property and required properties without a key. FindProblems creates one instance per
 * table and type, which holds that table's own exemptions. Compare descends through lists and
 * dictionaries and hands records to CompareRecord, which calls Compare again for each value.
 * Problems are found lazily, while the caller enumerates them.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Server;

/// <summary>Compares the tables of `rules` with the records that they fill: what is misspelt would else read as 0.</summary>
public sealed class RulesCheck
{
    const string kVariants = "variants";

    /// <summary>A table's own list of what no record takes: notes, what is read elsewhere, and what waits for its feature.</summary>
    const string kUnchecked = "unchecked";

    /// <summary>
    /// Applies at every depth of the table, and names must match in case.
    /// </summary>
    readonly HashSet<string> mUnchecked;

    RulesCheck(JsonElement rules) => mUnchecked =
        rules.ValueKind == JsonValueKind.Object && rules.TryGetProperty(kUnchecked, out var names) ? [kUnchecked, .. names.Deserialize<string[]>()!] : [];

    /// <summary>Every unknown and every missing key, with its file.</summary>
    public static IEnumerable<string> FindProblems(string contentFolder)
    {
        var content = new GameContent(contentFolder);
        return from type in typeof(RulesCheck).Assembly.GetTypes()
               from table in type.GetCustomAttributes<TableAttribute>()
               let rules = content.Rules(table.Name)
               let isList = rules.ValueKind == JsonValueKind.Array
               from problem in new RulesCheck(rules)
                   .Compare(rules, isList ? typeof(List<>).MakeGenericType(type) : type, $"rules/{table.Name}.json", isWhole: true)
               select problem;
    }

    /// <summary>
    /// `isWhole` is false inside a variant, so that it may leave out keys; nested values inherit
    /// this.
    /// </summary>
    IEnumerable<string> Compare(JsonElement json, Type type, string place, bool isWhole)
    {
        if (json.ValueKind == JsonValueKind.Array && PartOf(type, typeof(IEnumerable<>)) is { } part)
            return json.EnumerateArray().SelectMany((entry, i) => Compare(entry, part, $"{place} [{i}]", isWhole));
        // Numbers, texts and nulls end the walk: only keys are checked, not whether a value fits
        // its type.
        if (json.ValueKind != JsonValueKind.Object) return [];
        // Keys of a dictionary are data, so only their values are compared.
        if (PartOf(type, typeof(IDictionary<,>)) is { } value)
            return json.EnumerateObject().SelectMany(entry => Compare(entry.Value, value, $"{place} {entry.Name}", isWhole));
        return type.Assembly == typeof(RulesCheck).Assembly ? CompareRecord(json, type, place, isWhole) : [];
    }

    IEnumerable<string> CompareRecord(JsonElement json, Type type, string place, bool isWhole)
    {
        var wanted = type.GetProperties().Where(property => property.CanWrite).ToDictionary(NameOf, StringComparer.OrdinalIgnoreCase);
        foreach (var entry in json.EnumerateObject())
        {
            // Removing each key that is found leaves the missing ones in `wanted`. A key that
            // comes twice is therefore reported as unread the second time, unless it is exempt.
            if (wanted.Remove(entry.Name, out var property))
            {
                foreach (string problem in Compare(entry.Value, property.PropertyType, $"{place} {entry.Name}", isWhole)) yield return problem;
            }
            else if (entry.Name == kVariants && type.IsDefined(typeof(TableAttribute)))
            {
                foreach (var variant in entry.Value.EnumerateObject())
                    foreach (string problem in Compare(variant.Value, type, $"{place} {kVariants} {variant.Name}", isWhole: false)) yield return problem;
            }
            else if (!mUnchecked.Contains(entry.Name)) yield return $"{place}: nobody reads \"{entry.Name}\"";
        }
        foreach (var (name, property) in wanted)
            if (isWhole && IsRequired(property)) yield return $"{place}: \"{name}\" is missing";
    }

    static bool IsRequired(PropertyInfo property)
    {
        if (property.IsDefined(typeof(RequiredMemberAttribute))) return true;
        // A positional parameter has the name of its property. In BoardRules, `Resets` is
        // required, but `PreviousOf` may be missing since it is nullable.
        var parameter = property.DeclaringType!.GetConstructors()[0].GetParameters().FirstOrDefault(one => one.Name == property.Name);
        return parameter is { HasDefaultValue: false } && new NullabilityInfoContext().Create(parameter).WriteState != NullabilityState.Nullable;
    }

    static string NameOf(PropertyInfo property) =>
        property.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? JsonNamingPolicy.CamelCase.ConvertName(property.Name);

    /// <summary>What a list or table holds; null if the type is none.</summary>
    static Type? PartOf(Type type, Type kind)
    {
        // A string is also a sequence of characters, but must not count as a list.
        if (type == typeof(string)) return null;
        Type[] kinds = kind == typeof(IDictionary<,>) ? [kind, typeof(IReadOnlyDictionary<,>)] : [kind];
        // The last type argument is a list's element or a dictionary's value, such as `int` for a
        // dictionary from string to int.
        return type.GetInterfaces().Append(type)
            .FirstOrDefault(one => one.IsGenericType && kinds.Contains(one.GetGenericTypeDefinition()))?.GetGenericArguments()[^1];
    }
}
