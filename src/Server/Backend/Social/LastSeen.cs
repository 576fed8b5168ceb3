using System.Globalization;

namespace Server;

/// <summary>Stores when each bot was last seen. For players, this is only remembered until the server stops.</summary>
static class LastSeen
{
    const string kFact = "people seen";

    /// <summary>When each bot was last seen, in Unix seconds by account id.</summary>
    public static IReadOnlyDictionary<string, long> Read(StoreTransaction store)
    {
        var kept = store.Query("SELECT value FROM facts WHERE name = $1", row => row.GetString(0), kFact).FirstOrDefault() ?? "";
        var entries = kept.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(entry => entry.Split(':'));
        return entries.ToDictionary(entry => entry[0], entry => long.Parse(entry[1], CultureInfo.InvariantCulture));
    }

    public static bool Keep(StoreTransaction store, IReadOnlyDictionary<string, long> seen)
    {
        var entries = seen.Select(entry => string.Create(CultureInfo.InvariantCulture, $"{entry.Key}:{entry.Value}"));
        store.Execute("INSERT OR REPLACE INTO facts (name, value) VALUES ($1, $2)", kFact, string.Join(' ', entries));
        // Nobody needs a result, but a transaction must have one.
        return true;
    }
}
