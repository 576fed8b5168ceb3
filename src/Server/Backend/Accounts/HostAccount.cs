using Api;

namespace Server;

/// <summary>
/// The account of whoever runs the server. He is known by his device's id, which lies beside the server's folder and nowhere else; so his account
/// finds him again when that id is a new one, as after a backup was put back on another computer.
/// </summary>
public sealed class HostAccount(LocalServerOptions options)
{
    const string kFact = "host";

    /// <summary>Seconds from the server's first start to the host's first sign-in: his own game starts both. A friend first types the address.</summary>
    const int kFirstStart = 10;

    /// <summary>Notes with which account he plays.</summary>
    public void Remember(StoreTransaction store, string playerId, string device)
    {
        if (IsHis(device))
            store.Execute("INSERT OR REPLACE INTO facts (name, value) VALUES ($1, $2)", kFact, playerId);
    }

    /// <summary>Whom a device may open that doesn't open him yet; null for every device but the host's.</summary>
    /// <param name="remembered">Who played there last, as the host's own game says. It counts only in a store of an older game.</param>
    public string? Find(StoreTransaction store, string device, string remembered = "")
    {
        if (!IsHis(device))
            return null;
        var noted = store.Query("SELECT value FROM facts WHERE name = $1", row => row.GetString(0), kFact).FirstOrDefault();
        var known = Identities.OwnerOf(store, ProfileType.AndroidDevice, device);
        string?[] candidates = noted is null ? [known, remembered, FindFirst(store)] : [known, noted];
        return candidates.FirstOrDefault(id => id is not null && IsOpenToSomebody(store, id));
    }

    /// <summary>An account that is erased or given up, as a damaged one may be, leaves its player free to begin anew.</summary>
    static bool IsOpenToSomebody(StoreTransaction store, string id) => store.Query("SELECT 1 FROM devices WHERE account = $1", _ => true, id).Count > 0;

    bool IsHis(string device) => options.HostDevice() is { Length: > 0 } id && Secrets.Hash(id) == device;

    /// <summary>Older games have noted nobody. Whoever came in together with the server's first start was the host.</summary>
    string? FindFirst(StoreTransaction store)
    {
        var start = ServerCertificate.MadeAt(options.DataFolder).ToUnixTimeSeconds();
        return store.Query($"""
            SELECT id FROM accounts WHERE json_extract({StoreTransaction.kData}, '$.RegisteredAt') BETWEEN $1 AND $2
                AND id IN (SELECT account FROM identities WHERE type = $3)
            ORDER BY json_extract({StoreTransaction.kData}, '$.RegisteredAt')
            """, row => row.GetString(0), start, start + kFirstStart, (int)ProfileType.AndroidDevice).FirstOrDefault();
    }
}
