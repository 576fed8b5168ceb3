using Api;

namespace Server;

/// <summary>Keeps out whom the notices name.</summary>
public sealed class Bans(NoticeBoard board, ServerClock clock)
{
    /// <summary>The player of a session; null if there is none or he may not play.</summary>
    public string? Admit(StoreTransaction store, string token)
    {
        var player = Sessions.PlayerOf(store, token);
        return player is null || board.Current.Bans.Count == 0 || Check(store, player, Sessions.DeviceOf(store, token)!) == ErrorCode.Success ? player : null;
    }

    /// <summary>Why this player may not play on this device; success if he may.</summary>
    public ErrorCode Check(StoreTransaction store, string playerId, string device)
    {
        foreach (var ban in board.Current.Bans)
        {
            if (ban.Until <= clock.Now || store.Query("SELECT id FROM accounts WHERE id = $1 OR short_id = upper($1)", row => row.GetString(0), ban.Player) is not [var banned])
                continue;
            var isDevice = ban.Devices && Sessions.IsBound(store, banned, device);
            if (isDevice || banned == playerId)
                return ban.Until is not null ? ErrorCode.PlayerCreatesessionPlayerCooldown
                    : isDevice ? ErrorCode.PlayerCreatesessionDeviceBanned
                    : ErrorCode.PlayerCreatesessionPlayerBanned;
        }
        return ErrorCode.Success;
    }
}
