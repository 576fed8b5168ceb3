using System.Security.Cryptography;

namespace Server;

/// <summary>Keeps long addresses under short ones. Only addresses of the game are kept: the server lends its name to no other.</summary>
public sealed class ShortLinks
{
    const string kScheme = "quorrels:", kLetters = "23456789abcdefghjkmnpqrstuvwxyz";
    const int kIdLength = 10, kLongest = 4000;

    /// <summary>More than anybody shares; the oldest makes room.</summary>
    const int kMostOfAPlayer = 100;

    /// <summary>Null for an address that is none of the game's.</summary>
    public string? Keep(PlayerCall call, string address)
    {
        if (address.Length > kLongest || !address.StartsWith(kScheme, StringComparison.Ordinal)) return null;
        var (store, owner) = (call.Store, call.Account.Id);
        if (store.Query("SELECT id FROM links WHERE owner = $1 AND address = $2", row => row.GetString(0), owner, address) is [var known, ..]) return known;
        var id = RandomNumberGenerator.GetString(kLetters, kIdLength);
        store.Write("links", ("id", id), ("owner", owner), ("made", call.Now), ("address", address));
        store.Execute("""
            DELETE FROM links WHERE owner = $1 AND rowid NOT IN (SELECT rowid FROM links WHERE owner = $1 ORDER BY made DESC, rowid DESC LIMIT $2)
            """, owner, kMostOfAPlayer);
        return id;
    }

    public static string? Find(StoreTransaction store, string id) =>
        store.Query("SELECT address FROM links WHERE id = $1", row => row.GetString(0), id).FirstOrDefault();
}
