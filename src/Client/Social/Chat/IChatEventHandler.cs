using Client;

namespace Tarsel.Chat;

/// <summary>Hears what happens on the chat line, for the rest of the game.</summary>
public interface IChatEventHandler
{
    void OnConnected();

    /// <param name="shouldResetFriendStatus">The line was gone so long that nobody can tell who is around.</param>
    void OnDisconnected(bool shouldResetFriendStatus);

    /// <param name="lastSeen">UTC seconds; 0 if he is here, or nobody knows.</param>
    void OnOnlineStateUpdated(string userId, OnlineStatus onlineStatus, string statusMsg, long lastSeen);

    /// <summary>The server knows of new friends, or of fewer.</summary>
    void OnTiesChanged();
    void OnJoinedChannels(IReadOnlyCollection<IChatChannel> channels);
    void OnProcessFriendInvite(FriendMessageDetails friendInviteDetails);
    void OnMessagesReceived(string channelId, List<IChatMessage> messages);
    void OnProcessFriendReferralAccept(FriendMessageDetails friendInviteDetails);
}
