namespace Client;

/// <summary>Whether a player is around.</summary>
public sealed class FriendState(string friendId, bool isOnline)
{
    public bool isVisible { get; set; } = isOnline;
    public string statusMsg { get; set; } = "";
    public string friendId { get; set; } = friendId;
    public bool isBlocked { get; set; }

    /// <summary>-1 when unknown.</summary>
    public long lastSignIn { get; set; } = -1;
    public OnlineStatus onlineState { get; set; } = isOnline ? OnlineStatus.Online : OnlineStatus.Offline;
}
