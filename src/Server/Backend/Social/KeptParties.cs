using System.Text.Json;
using Protocol;

namespace Server;

/// <summary>Stores the parties of friends who play together, by the code of their first room.</summary>
static class KeptParties
{
    static readonly JsonSerializerOptions sStrictOptions = new() { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    /// <summary>Returns the stored parties. Damaged ones are reported and deleted.</summary>
    public static IReadOnlyDictionary<string, KeptParty> Read(StoreTransaction store)
    {
        var all = new Dictionary<string, KeptParty>();
        foreach (var (code, text) in store.Query("SELECT code, party FROM parties", row => (row.GetString(0), row.GetString(1))))
        {
            if (Parse(text) is { } party)
            {
                all[code] = party;
                continue;
            }
            ErrorOutput.WriteLine($"What was kept of the friends who met at {code} is damaged: the first of them who comes back leads them.");
            Delete(store, code);
        }
        return all;
    }

    /// <summary>Returns null if the text is damaged.</summary>
    static KeptParty? Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<KeptParty>(text, sStrictOptions);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Stores a party. If it is null, the stored one is deleted.</summary>
    public static bool Keep(StoreTransaction store, string code, KeptParty? party)
    {
        if (party is null) Delete(store, code);
        else store.Execute("INSERT OR REPLACE INTO parties (code, party) VALUES ($1, $2)", code, JsonSerializer.Serialize(party));
        // Nobody needs a result, but a transaction must have one.
        return true;
    }

    static void Delete(StoreTransaction store, string code) => store.Execute("DELETE FROM parties WHERE code = $1", code);
}
