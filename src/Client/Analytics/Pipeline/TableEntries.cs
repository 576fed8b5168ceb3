using Client;
using Protocol;

namespace Tarsel.Analytics;

/// <summary>Reads entries of the event table from JSON objects.</summary>
static class TableEntries
{
    public static T? Read<T>(Dictionary<string, object?> doc) where T : class => ConfigFile.Parse<T>(Json.Write(doc));

    /// <summary>Reads all entries. Invalid ones are left out.</summary>
    public static Dictionary<string, T>? ReadAll<T>(Dictionary<string, object?>? doc, Func<string, Dictionary<string, object?>, T?> read) where T : class
    {
        if (doc is null) return null;
        var entries = new Dictionary<string, T>();
        foreach (var (key, value) in doc)
        {
            if (value is Dictionary<string, object?> members && read(key, members) is { } entry) entries[key] = entry;
        }
        return entries;
    }
}
