using System.Text.Json;

namespace Engine;

/// <summary>Finds content by its labels, which are listed in <c>content/groups.json</c>: <c>{ "pet": ["Pet_Spawn", "skeletons/pets/*"] }</c>.</summary>
sealed class Labels(Dictionary<string, string[]> groups)
{
    internal static Labels Read(string file)
    {
        if (!File.Exists(file)) return new([]);
        try
        {
            return new(JsonSerializer.Deserialize<Dictionary<string, string[]>>(File.ReadAllText(file)) ?? []);
        }
        catch (JsonException error)
        {
            TemplateProblems.Add($"{Path.GetFileName(file)}: {error.Message}");
            return new([]);
        }
    }

    /// <summary>Names of the content that has all of these labels. The name of content also counts as one of its labels.</summary>
    internal string[] Locate(string[] labels)
    {
        if (labels.Length == 0) return [];
        var found = Of(labels[0]);
        foreach (var label in labels.AsSpan(1))
        {
            var others = Of(label).ToHashSet(StringComparer.OrdinalIgnoreCase);
            found = [.. found.Where(others.Contains)];
        }
        return [.. found.Distinct(StringComparer.OrdinalIgnoreCase)];
    }

    List<string> Of(string label)
    {
        if (!groups.TryGetValue(label, out var members)) return ContentFiles.Exists(label) ? [ContentFiles.NameOf(label)] : [];
        var found = new List<string>();
        foreach (var member in members)
        {
            if (!member.EndsWith("/*", StringComparison.Ordinal)) found.Add(member);
            else found.AddRange(ContentFiles.Names(member[..^2]));
        }
        return found;
    }
}
