namespace Client;

/// <summary>Online status of a player.</summary>
public sealed class FriendState(string friendId, bool isOnline)
{
    public bool isVisible { get; set; } = isOnline;
    public string statusMsg { get; set; } = "";
    public string friendId { get; set; } = friendId;
    public bool isBlocked { get; set; }

    /// <summary>Time at which the player was last online, in seconds since 1970; 0 or -1 if unknown.</summary>
    public long lastSignIn { get; set; } = -1;
    public OnlineStatus onlineState { get; set; } = isOnline ? OnlineStatus.Online : OnlineStatus.Offline;
}
