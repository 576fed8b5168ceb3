using System.Text.Json;

namespace Server;

/// <summary>Friends who play together, by the code of their room.</summary>
static class KeptParties
{
    public static IReadOnlyDictionary<string, KeptParty> Read(StoreTransaction store) =>
        store.Query("SELECT code, party FROM parties", row => (Code: row.GetString(0), Party: JsonSerializer.Deserialize<KeptParty>(row.GetString(1))!))
            .ToDictionary(kept => kept.Code, kept => kept.Party);

    public static bool Keep(StoreTransaction store, string code, KeptParty? party)
    {
        if (party is null) store.Execute("DELETE FROM parties WHERE code = $1", code);
        else store.Execute("INSERT OR REPLACE INTO parties (code, party) VALUES ($1, $2)", code, JsonSerializer.Serialize(party));
        return true;
    }
}
