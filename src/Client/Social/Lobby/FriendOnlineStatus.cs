/*
 * Turns an online status into a badge, a text colour and a text. SetOnlineStatusInUI is the way
 * in: it updates them if the status is to be shown, then switches the node on or off. Offline has
 * two forms, a fixed term or the time since the player was last seen.
 */
namespace Client;

/// <summary>Shows a player's online status, or when the player was last online.</summary>
public sealed class FriendOnlineStatus : Component
{
    const string kOnline = "ONLINE", kOffline = "OFFLINE", kLastSeenAt = "LAST_SEEN", kInLobby = "LOBBY", kInGame = "IN_GAME", kInLobbyBusy = "LOBBY FULL";

    [Field] Image m_OnlineStatusBadge = null!;
    [Field] Label m_OnlineStatusText = null!;
    [Field] Sprite mOnline = null!, mOffline = null!;
    [Field]
    Color m_BusyColor = Util.GetColor("FFF0B0"), m_OfflineColor = Util.GetColor("C9BEF5"), m_OnlineColor = Util.GetColor("DDFFB8"),
        m_lobbyColor = Util.GetColor("FFF0B0");

    /// <summary>
    /// The timestamp is in seconds on the server's clock. With the default of 0, an offline player
    /// gets the plain offline text.
    /// </summary>
    public void SetOnlineStatusInUI(bool shouldShow, OnlineStatus status, long lastSeenTimeStamp = 0)
    {
        if (shouldShow)
        {
            SetBadgeColor(status);
            SetOnlineStatusText(status, lastSeenTimeStamp);
        }
        Node.Active = shouldShow;
    }

    void SetBadgeColor(OnlineStatus status)
    {
        // The badge tells just offline from the rest; finer differences show in the text and its
        // colour.
        m_OnlineStatusBadge.Sprite = status == OnlineStatus.Offline ? mOffline : mOnline;
        m_OnlineStatusText.Color = status switch
        {
            OnlineStatus.Offline => m_OfflineColor,
            OnlineStatus.Online or OnlineStatus.Lobby => m_OnlineColor,
            OnlineStatus.InGame => m_BusyColor,
            _ => m_lobbyColor, // in a full or locked lobby, or spectating
        };
    }

    void SetOnlineStatusText(OnlineStatus status, long lastSeenTimeStamp)
    {
        if (status == OnlineStatus.Offline && lastSeenTimeStamp > 0) SetLastSeenTime(lastSeenTimeStamp);
        else m_OnlineStatusText.Term = status switch
        {
            OnlineStatus.Lobby => kInLobby,
            OnlineStatus.LobbyBusy => kInLobbyBusy,
            OnlineStatus.Spectating => "SPECTATING",
            OnlineStatus.InGame => kInGame,
            OnlineStatus.Offline => kOffline,
            _ => kOnline,
        };
    }

    /// <summary>
    /// With a server time of 1000, a player last seen at 940 was away for 60 seconds.
    /// </summary>
    void SetLastSeenTime(long lastSeenTimeStamp)
    {
        // At least one second, even for a player who has just left.
        var away = TimeSpan.FromSeconds(Math.Max(1, VLSDKManager.ServerTimestamp - lastSeenTimeStamp));
        m_OnlineStatusText.Text = ScriptLocalization.Format(kLastSeenAt, Util.GetShortTimeDurationString(away));
    }
}
