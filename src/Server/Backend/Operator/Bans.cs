using Api;

namespace Server;

/// <summary>Refuses players whom the operator has banned.</summary>
public sealed class Bans(NoticeBoard board, ServerClock clock)
{
    /// <summary>The bans as last read, by the player id or short id that each one names.</summary>
    (Notices Notices, ILookup<string, Ban> ByPlayer) _known = (new(), Enumerable.Empty<Ban>().ToLookup(ban => ban.Player));

    /// <summary>The player of a session; null if there is none or the player is banned.</summary>
    public string? Admit(StoreTransaction store, string token)
    {
        var player = Sessions.PlayerOf(store, token);
        if (player is null || Current.Count == 0)
            return player;
        return Check(store, player, Sessions.DeviceOf(store, token)!) == ErrorCode.Success ? player : null;
    }

    /// <summary>Why the player may not play on this device; Success if they may.</summary>
    public ErrorCode Check(StoreTransaction store, string playerId, string device)
    {
        var bans = Current;
        if (bans.Count == 0)
            return ErrorCode.Success;
        // Another player who uses this device may have been banned together with their devices.
        var players = store.Query("""
            SELECT id, short_id, 1 FROM devices JOIN accounts ON id = account WHERE device = $1
            UNION ALL SELECT id, short_id, 0 FROM accounts WHERE id = $2
            """, row => (Id: row.GetString(0), ShortId: row.GetString(1), SharesDevice: row.GetBoolean(2)), device, playerId);
        foreach (var (id, shortId, sharesDevice) in players)
        {
            foreach (var ban in bans[id].Concat(bans[shortId]))
            {
                var isForPlayer = id == playerId;
                var isForDevice = ban.Devices && sharesDevice;
                if (IsOver(ban) || (!isForPlayer && !isForDevice))
                    continue;
                if (ban.Until is not null)
                    return ErrorCode.PlayerCreatesessionPlayerCooldown;
                return isForDevice ? ErrorCode.PlayerCreatesessionDeviceBanned : ErrorCode.PlayerCreatesessionPlayerBanned;
            }
        }
        return ErrorCode.Success;
    }

    bool IsOver(Ban ban) => ban.Until <= clock.Now;

    ILookup<string, Ban> Current
    {
        get
        {
            var notices = board.Current;
            if (!ReferenceEquals(notices, _known.Notices))
                _known = (notices, notices.Bans.ToLookup(ban => ban.Player, StringComparer.OrdinalIgnoreCase));
            return _known.ByPlayer;
        }
    }
}
