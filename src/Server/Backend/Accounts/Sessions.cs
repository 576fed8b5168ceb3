using Api;

namespace Server;

/// <summary>
/// The sessions of players: their tokens, the devices to which these were given, and the one device on which a player is signed in.
/// </summary>
public static class Sessions
{
    /// <summary>Greatest number of tokens that a player has on one device, for several clients that run there. A new one replaces the oldest.</summary>
    const int kTokensOfOneDevice = 8;

    /// <summary>Greatest number of devices that can open a player's account. A new device replaces the one that was unused for longest.</summary>
    public const int MostDevices = 20;

    public static string? PlayerOf(StoreTransaction store, string token) =>
        token == "" ? null : store.Query("SELECT account FROM sessions WHERE token = $1 AND replaced = 0",
            row => row.GetString(0), Secrets.Hash(token)).FirstOrDefault();

    public static string? DeviceOf(StoreTransaction store, string token) =>
        token == "" ? null : store.Query("SELECT device FROM sessions WHERE token = $1 AND replaced = 0",
            row => row.GetString(0), Secrets.Hash(token)).FirstOrDefault();

    public static ErrorCode Check(StoreTransaction store, string token, string playerId)
    {
        var known = store.Query("SELECT account, replaced FROM sessions WHERE token = $1",
            row => (Account: row.GetString(0), Replaced: row.GetBoolean(1)), Secrets.Hash(token));
        if (known.Count == 0 || known[0].Account != playerId)
            return ErrorCode.PlayerValidatesessionInvalidToken;
        return known[0].Replaced ? ErrorCode.PlayerValidatesessionSessionMismatch : ErrorCode.Success;
    }

    /// <summary>Whether the device can open the player's account.</summary>
    public static bool IsBound(StoreTransaction store, string playerId, string device) =>
        store.Query("SELECT 1 FROM devices WHERE account = $1 AND device = $2", _ => true, playerId, device).Count > 0;

    /// <summary>Whether two players have played on the same device; also true for a player and themselves.</summary>
    public static bool ShareDevice(StoreTransaction store, string one, string other) =>
        store.Query("SELECT 1 FROM devices a JOIN devices b ON a.device = b.device WHERE a.account = $1 AND b.account = $2", _ => true, one, other).Count > 0;

    /// <summary>Whether the player is signed in on another device.</summary>
    public static bool IsHeldElsewhere(StoreTransaction store, string playerId, string device) =>
        store.Query("SELECT 1 FROM sessions WHERE account = $1 AND device <> $2 AND replaced = 0", _ => true, playerId, device).Count > 0;

    /// <summary>Signs a player in on a device and returns the token. Sessions on other devices end. The device can open the account again later.</summary>
    public static string Open(StoreTransaction store, string playerId, string device, long now)
    {
        // Times in the future were stored while the server's clock was wrong. They are set to now, or they would stay the newest until their date.
        store.Execute("""
            UPDATE sessions SET opened = $2 WHERE account = $1 AND opened > $2;
            UPDATE devices SET used = $2 WHERE account = $1 AND used > $2;
            """, playerId, now);
        Bind(store, playerId, device, now);
        // Replaced tokens are kept until the next sign-in, so that the client on the old device can be told that the player has signed in elsewhere.
        store.Execute("DELETE FROM sessions WHERE account = $1 AND replaced = 1 AND device <> $2", playerId, device);
        // The sessions that are left on other devices are still open.
        var hasEndedOtherSessions = store.Execute("UPDATE sessions SET replaced = 1 WHERE account = $1 AND device <> $2", playerId, device) > 0;
        if (hasEndedOtherSessions)
            store.SignedInOnlyOn[playerId] = device;
        store.Execute("""
            DELETE FROM sessions WHERE account = $1 AND device = $2 AND token NOT IN
                (SELECT token FROM sessions WHERE account = $1 AND device = $2 AND replaced = 0 ORDER BY opened DESC, token LIMIT $3)
            """, playerId, device, kTokensOfOneDevice - 1);
        var token = Secrets.NewToken();
        store.Execute("INSERT INTO sessions (token, account, device, replaced, opened) VALUES ($1, $2, $3, 0, $4)", Secrets.Hash(token), playerId, device, now);
        return token;
    }

    static void Bind(StoreTransaction store, string playerId, string device, long now)
    {
        store.Execute("INSERT OR REPLACE INTO devices (account, device, used) VALUES ($1, $2, $3)", playerId, device, now);
        var hasReplacedDevice = store.Execute("""
            DELETE FROM devices WHERE account = $1 AND device <> $2 AND device NOT IN
                (SELECT device FROM devices WHERE account = $1 AND device <> $2 ORDER BY used DESC, device LIMIT $3)
            """, playerId, device, MostDevices - 1) > 0;
        // This forgets only devices that aren't in the table any more.
        if (hasReplacedDevice)
            Identities.ForgetDevices(store, playerId);
    }
}
