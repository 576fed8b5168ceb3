using Client;
using VelMora.Core;

namespace Tarsel.Chat;

/// <summary>Passes on between the chat line and the rest of the game: each hears at once what happened at the other end.</summary>
sealed class ChatEventManager(ChatManager chat)
{
    public void Listen(bool isOn)
    {
        VLRequestManager requests = VLRequestManager.Instance;
        if (isOn)
        {
            GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
            GameActionManager.FriendActions.OnFriendRemoved += chat.RemoveFriend;
            requests.OnNewRequestSent += SendRequestSentMessage;
            requests.OnRequestResponseSent += SendRequestResponseSentMessage;
            requests.OnRequestCancel += SendRequestCancelMessage;
        }
        else
        {
            GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
            GameActionManager.FriendActions.OnFriendRemoved -= chat.RemoveFriend;
            requests.OnNewRequestSent -= SendRequestSentMessage;
            requests.OnRequestResponseSent -= SendRequestResponseSentMessage;
            requests.OnRequestCancel -= SendRequestCancelMessage;
        }
    }

    public void Receive(string senderId, HostedChatMessage message)
    {
        VLRequestData request = VLRequestData.FromDictionary(message.Message);
        switch (message.Type)
        {
            case ChatMessageType.FriendRequest or ChatMessageType.MatchRequest when request.senderId == senderId:
                VLRequestManager.Instance.AddRequest(VLRequest.FromNotificationData(message.Message), false);
                break;
            case ChatMessageType.FriendRequestResponse or ChatMessageType.MatchRequestResponse when request.receiverId == senderId:
                bool didAccept = message.Message.GetValueOrDefault(ChatConstants.ResponseKey) is true;
                VLRequestManager.Instance.ProcessRequestResponseReceived(request.type, request.signature, didAccept);
                break;
            case ChatMessageType.MatchRequestCancel when request.senderId == senderId:
                VLRequestManager.Instance.ProcessRequestResponseReceived(request.type, request.signature, false);
                break;
            case ChatMessageType.RemoveFriendType: VLFriendManager.Instance.RemoveFriend(senderId); break;
            case ChatMessageType.OnlineStateType:
                var status = (OnlineStatus)VLRequestData.Number(ChatConstants.OnlineStatusKey, message.Message);
                GameActionManager.FriendActions.OnOnlineStateChanged?.Invoke(senderId, status, 0, message.MessageForDisplay);
                break;
            case ChatMessageType.InviteType: OnProcessFriendInvite(DetailsOf(senderId, message)); break;
            case ChatMessageType.ReferralAcceptType: OnProcessFriendReferralAccept(DetailsOf(senderId, message)); break;
        }
    }

    public static void OnDisconnected(bool shouldResetFriendStatus)
    {
        if (shouldResetFriendStatus) VLFriendManager.Instance.ResetOnlineStatusForAllFriends();
    }

    public static void OnOnlineStateUpdated(string userId, OnlineStatus onlineStatus, string statusMsg, long lastSeen)
    {
        if (VLFriendManager.Instance.GetOstraFriendWithId(userId) is { } friend)
        {
            friend.SetOnlineStatus(onlineStatus, statusMsg);
            if (lastSeen > 0) friend.LastSignInTime = lastSeen;
        }
        GameActionManager.FriendActions.OnOnlineStateChanged?.Invoke(userId, onlineStatus, -1, statusMsg);
    }

    public static void OnTiesChanged() => VLFriendManager.Instance.Refresh(VLConstants.ClientGameId, (_, _, _) =>
        VLRequestManager.Instance.GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, null), forceRefresh: true);

    public static void OnJoinedChannels(IReadOnlyCollection<IChatChannel> channels) => GameActionManager.ChatActions.OnChatChannelsJoined?.Invoke(channels);

    public static void OnMessagesReceived(string channelId, List<IChatMessage> messages) =>
        GameActionManager.ChatActions.OnChatMessagesReceived?.Invoke(channelId, messages);

    static void OnProcessFriendInvite(FriendMessageDetails friendInviteDetails) =>
        GameActionManager.ChatActions.OnFriendInviteDetailsReceived?.Invoke(friendInviteDetails);

    static void OnProcessFriendReferralAccept(FriendMessageDetails friendInviteDetails) =>
        GameActionManager.ChatActions.OnFriendReferralAccepted?.Invoke(friendInviteDetails);

    static FriendMessageDetails DetailsOf(string senderId, HostedChatMessage message) => new(message.SenderName, senderId, message.MessageForDisplay,
        message.SenderAvatarDict, message.Message.GetValueOrDefault(ChatConstants.DeeplinkActionKey) as Dictionary<string, object?>);

    void OnFriendAdded(VLFriend friend) => chat.AddFriend(friend.playerId);

    void SendRequestSentMessage(VLRequest request) => chat.SendRequest(request.ReceiverId,
        request.Type == VLRequestType.MATCH ? ChatMessageType.MatchRequest : ChatMessageType.FriendRequest, request, request.expireAt);

    void SendRequestResponseSentMessage(VLRequest request, bool didAccept) => chat.SendRequest(request.data.senderId,
        request.Type == VLRequestType.MATCH ? ChatMessageType.MatchRequestResponse : ChatMessageType.FriendRequestResponse, request, 0, didAccept);

    void SendRequestCancelMessage(VLRequest request)
    {
        if (request.IsSentByMe) chat.SendRequest(request.ReceiverId,
            request.Type == VLRequestType.MATCH ? ChatMessageType.MatchRequestCancel : ChatMessageType.FriendRequestCancel, request, 0);
    }
}
