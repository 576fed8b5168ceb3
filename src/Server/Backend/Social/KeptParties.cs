using System.Text.Json;
using Protocol;

namespace Server;

/// <summary>Stores the parties of friends who play together, by the code of their first room.</summary>
static class KeptParties
{
    static readonly JsonSerializerOptions sStrictOptions = new() { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    public static IReadOnlyDictionary<string, KeptParty> Read(StoreTransaction store)
    {
        var all = new Dictionary<string, KeptParty>();
        foreach (var (code, kept) in store.Query("SELECT code, party FROM parties", row => (row.GetString(0), row.GetString(1))))
            if (Read(kept) is { } party) all[code] = party;
            else Forget(store, code);
        return all;
    }

    static KeptParty? Read(string kept)
    {
        try
        {
            return JsonSerializer.Deserialize<KeptParty>(kept, sStrictOptions);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    static void Forget(StoreTransaction store, string code)
    {
        ErrorOutput.WriteLine($"What was kept of the friends who met at {code} is damaged: the first of them who comes back leads them.");
        Keep(store, code, party: null);
    }

    public static bool Keep(StoreTransaction store, string code, KeptParty? party)
    {
        if (party is null) store.Execute("DELETE FROM parties WHERE code = $1", code);
        else store.Execute("INSERT OR REPLACE INTO parties (code, party) VALUES ($1, $2)", code, JsonSerializer.Serialize(party));
        // Nobody needs a result, but a transaction must have one.
        return true;
    }
}
