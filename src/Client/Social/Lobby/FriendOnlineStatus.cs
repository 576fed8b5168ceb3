namespace Client;

/// <summary>A dot and a word for what somebody is doing.</summary>
public sealed class FriendOnlineStatus : Component
{
    [Field] Image mDot = null!;
    [Field] Label mText = null!;
    [Field] Sprite mOnline = null!, mOffline = null!;

    public void SetOnlineStatusInUI(bool shouldShow, OnlineStatus status)
    {
        Node.Active = shouldShow;
        mDot.Sprite = status == OnlineStatus.Offline ? mOffline : mOnline;
        mText.Term = status switch
        {
            OnlineStatus.Lobby or OnlineStatus.LobbyBusy => "LOBBY",
            OnlineStatus.Spectating => "SPECTATING",
            OnlineStatus.Offline => "OFFLINE",
            _ => "ONLINE",
        };
    }
}
