using Api;

namespace Server;

/// <summary>
/// The account of the host, who runs the server. The host is recognised by a device id that is stored next to the server's folder. If that id is a new
/// one, for example after a backup was restored on another computer, the host still gets the old account.
/// </summary>
public sealed class HostAccount(LocalServerOptions options)
{
    const string kFact = "host";

    /// <summary>
    /// Greatest number of seconds from the server's first start to the host's first sign-in. The host's game signs in as soon as it has started the
    /// server, while a friend has to type the address first.
    /// </summary>
    const int kMaxSecondsToSignIn = 10;

    /// <summary>Notes the account with which the host plays. Does nothing if the device isn't the host's.</summary>
    public void Remember(StoreTransaction store, string playerId, string device)
    {
        if (IsHostDevice(device))
            store.Execute("INSERT OR REPLACE INTO facts (name, value) VALUES ($1, $2)", kFact, playerId);
    }

    /// <summary>
    /// Returns the host's account if the device is the host's, even if the store doesn't know the device's id yet. Null for all other devices, or if there is
    /// no such account.
    /// </summary>
    /// <param name="remembered">
    /// The account that was last used on the device, as the client says. It counts only if the store comes from an older version.
    /// </param>
    public string? Find(StoreTransaction store, string device, string remembered = "")
    {
        if (!IsHostDevice(device))
            return null;
        var notedHost = store.Query("SELECT value FROM facts WHERE name = $1", row => row.GetString(0), kFact).FirstOrDefault();
        var deviceOwner = Identities.OwnerOf(store, ProfileType.AndroidDevice, device);
        // The first candidate that a device can still open is the host's account. Stores of older versions haven't noted the host.
        string?[] candidates = notedHost is null ? [deviceOwner, remembered, FindFirst(store)] : [deviceOwner, notedHost];
        return candidates.FirstOrDefault(id => id is not null && HasDevice(store, id));
    }

    /// <summary>
    /// Whether any device can open the account. If the account was erased, or given up after it was damaged, its player is free to start again.
    /// </summary>
    static bool HasDevice(StoreTransaction store, string id) => store.Query("SELECT 1 FROM devices WHERE account = $1", _ => true, id).Count > 0;

    /// <summary>Whether this is the hash of the host's device id.</summary>
    bool IsHostDevice(string device) => options.HostDevice() is { Length: > 0 } id && Secrets.Hash(id) == device;

    /// <summary>
    /// Finds the host in a store of an older version, which hasn't noted one: the first who registered within seconds of the server's first start.
    /// </summary>
    string? FindFirst(StoreTransaction store)
    {
        // The server makes its certificate when it starts for the first time.
        var firstStart = ServerCertificate.MadeAt(options.DataFolder).ToUnixTimeSeconds();
        return store.Query($"""
            SELECT id FROM accounts WHERE json_extract({StoreTransaction.kData}, '$.RegisteredAt') BETWEEN $1 AND $2
                AND id IN (SELECT account FROM identities WHERE type = $3)
            ORDER BY json_extract({StoreTransaction.kData}, '$.RegisteredAt')
            """, row => row.GetString(0), firstStart, firstStart + kMaxSecondsToSignIn, (int)ProfileType.AndroidDevice).FirstOrDefault();
    }
}
