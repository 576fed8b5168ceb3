using Client;
using Protocol;

namespace Tarsel.Analytics;

/// <summary>Reads entries of the event table from JSON objects.</summary>
static class TableEntries
{
    public static T? Read<T>(Dictionary<string, object?> doc) where T : class => ConfigFile.Parse<T>(Json.Write(doc));

    /// <summary>Reads all entries. Invalid ones are left out.</summary>
    public static Dictionary<string, T>? ReadAll<T>(Dictionary<string, object?>? doc, Func<string, Dictionary<string, object?>, T?> read) where T : class =>
        doc?.Select(pair => (pair.Key, Entry: pair.Value is Dictionary<string, object?> entry ? read(pair.Key, entry) : null))
            .Where(pair => pair.Entry != null).ToDictionary(pair => pair.Key, pair => pair.Entry!);
}
