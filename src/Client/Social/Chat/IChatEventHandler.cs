using Client;

namespace Tarsel.Chat;

/// <summary>Receives the events of the chat connection for the rest of the client.</summary>
public interface IChatEventHandler
{
    void OnConnected();

    /// <param name="shouldResetFriendStatus">True if friends are to be shown as offline, because their status is no longer known.</param>
    void OnDisconnected(bool shouldResetFriendStatus);

    /// <param name="lastSeen">Time at which a friend who is offline was last online, in UTC seconds; 0 if unknown or if the friend is online.</param>
    void OnOnlineStateUpdated(string userId, OnlineStatus onlineStatus, string statusMsg, long lastSeen);

    /// <summary>Called when the player's friends or blocked players have changed on the server.</summary>
    void OnTiesChanged();
    void OnJoinedChannels(IReadOnlyCollection<IChatChannel> channels);
    void OnProcessFriendInvite(FriendMessageDetails friendInviteDetails);
    void OnMessagesReceived(string channelId, List<IChatMessage> messages);
    void OnProcessFriendReferralAccept(FriendMessageDetails friendInviteDetails);
}
