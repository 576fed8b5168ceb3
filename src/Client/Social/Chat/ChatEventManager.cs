/*
 * Holds no state of its own: ChatManager calls it, and it updates VLFriendManager where needed
 * before it raises the matching action. Listeners therefore find the friend list already up to
 * date. Actions without listeners are skipped.
 */
using Client;
using VelMora.Core;

namespace Tarsel.Chat;

/// <summary>Passes the events of the chat connection on to the friend list and the screens.</summary>
sealed class ChatEventManager : IChatEventHandler
{
    public void OnConnected()
    {
        // Runs on every connection, so the friends' online status is subscribed to again after a
        // reconnect.
        ChatManager.Instance?.AddFriends(VLFriendManager.Instance.GetFriendIds() ?? []);
        GameActionManager.ChatActions.OnChatConnectionChanged?.Invoke();
    }

    public void OnDisconnected(bool shouldResetFriendStatus)
    {
        // ChatManager passes false if its last Disconnect was less than 60 seconds ago: after 59
        // seconds the statuses stay, after 60 they are reset.
        if (shouldResetFriendStatus) VLFriendManager.Instance.ResetOnlineStatusForAllFriends();
        GameActionManager.ChatActions.OnChatConnectionChanged?.Invoke();
    }

    public void OnOnlineStateUpdated(string userId, OnlineStatus onlineStatus, string statusMsg, long lastSeen)
    {
        if (VLFriendManager.Instance.GetOstraFriendWithId(userId) is { } friend)
        {
            friend.SetOnlineStatus(onlineStatus, statusMsg);
            // Zero means that no time is known, so the stored one stays.
            if (lastSeen > 0) friend.LastSignInTime = lastSeen;
        }
        // No listener uses the time stamp.
        GameActionManager.FriendActions.OnOnlineStateChanged?.Invoke(userId, onlineStatus, timeStamp: -1, statusMsg);
    }

    /// <summary>Fetches the friends first and the open requests afterwards, since friend requests from players who are already friends are ignored.</summary>
    public void OnTiesChanged() =>
        VLFriendManager.Instance.Refresh(VLConstants.ClientGameId, callback: (_, _, _) => FetchOpenRequests(), forceRefresh: true);

    /// <summary>
    /// Runs as the callback of Refresh and ignores its results.
    /// </summary>
    static void FetchOpenRequests() => VLRequestManager.Instance.SendRequest().Forget();

    /// <summary>
    /// ChatManager reports only channels it didn't hold yet, so rejoining after a reconnect doesn't
    /// raise this.
    /// </summary>
    public void OnJoinedChannels(IReadOnlyCollection<IChatChannel> channels) => GameActionManager.ChatActions.OnChatChannelsJoined?.Invoke(channels);

    /// <summary>
    /// The list holds only messages that the channel has newly added, and ChatManager doesn't call
    /// this if there are none.
    /// </summary>
    public void OnMessagesReceived(string channelId, List<IChatMessage> messages) =>
        GameActionManager.ChatActions.OnChatMessagesReceived?.Invoke(channelId, messages);

    public void OnProcessFriendInvite(FriendMessageDetails friendInviteDetails) =>
        GameActionManager.ChatActions.OnFriendInviteDetailsReceived?.Invoke(friendInviteDetails);

    public void OnProcessFriendReferralAccept(FriendMessageDetails friendInviteDetails) =>
        GameActionManager.ChatActions.OnFriendReferralAccepted?.Invoke(friendInviteDetails);
}
