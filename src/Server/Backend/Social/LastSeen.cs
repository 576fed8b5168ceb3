using System.Globalization;

namespace Server;

/// <summary>Stores when each bot was last seen. When players were last seen is forgotten when the server stops.</summary>
static class LastSeen
{
    const string kFact = "people seen";

    public static IReadOnlyDictionary<string, long> Read(StoreTransaction store) =>
        store.Query("SELECT value FROM facts WHERE name = $1", row => row.GetString(0), kFact).FirstOrDefault() is { } kept
            ? kept.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(entry => entry.Split(':'))
                .ToDictionary(entry => entry[0], entry => long.Parse(entry[1], CultureInfo.InvariantCulture))
            : new Dictionary<string, long>();

    public static bool Keep(StoreTransaction store, IReadOnlyDictionary<string, long> seen)
    {
        store.Execute("INSERT OR REPLACE INTO facts (name, value) VALUES ($1, $2)", kFact,
            string.Join(' ', seen.Select(entry => string.Create(CultureInfo.InvariantCulture, $"{entry.Key}:{entry.Value}"))));
        return true;
    }
}
