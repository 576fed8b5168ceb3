using System.Security.Cryptography;

namespace Server;

/// <summary>
/// Stores long addresses under short ids. Only addresses of the game are accepted, so that nobody can hide other websites behind the server's links.
/// </summary>
public sealed class ShortLinks
{
    const string kScheme = "quorrels:", kLetters = "23456789abcdefghjkmnpqrstuvwxyz";
    const int kIdLength = 10, kMaxAddressLength = 4000;

    /// <summary>Greatest number of links that are kept for a player. A further one replaces the oldest.</summary>
    const int kMaxLinksPerPlayer = 100;

    /// <summary>Stores an address and returns its id; null if it is too long or not an address of the game.</summary>
    public string? Keep(PlayerCall call, string address)
    {
        if (address.Length > kMaxAddressLength || !address.StartsWith(kScheme, StringComparison.Ordinal)) return null;
        var store = call.Store;
        string owner = call.Account.Id;
        if (store.Query("SELECT id FROM links WHERE owner = $1 AND address = $2", row => row.GetString(0), owner, address) is [var known, ..]) return known;
        var id = RandomNumberGenerator.GetString(kLetters, kIdLength);
        store.Write("links", ("id", id), ("owner", owner), ("made", call.Now), ("address", address));
        store.Execute("""
            DELETE FROM links WHERE owner = $1 AND rowid NOT IN (SELECT rowid FROM links WHERE owner = $1 ORDER BY made DESC, rowid DESC LIMIT $2)
            """, owner, kMaxLinksPerPlayer);
        return id;
    }

    public static string? Find(StoreTransaction store, string id) =>
        store.Query("SELECT address FROM links WHERE id = $1", row => row.GetString(0), id).FirstOrDefault();
}
