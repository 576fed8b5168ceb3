/*
 * Carries friend and match requests between the request manager and the private messages of the
 * chat. On the way out, Listen subscribes handlers to the request and friend events; these pick a
 * message type and hand the request to ChatManager.SendRequest. On the way in, Receive reads a
 * private message and, depending on its type, passes it to the request manager, the friend
 * manager, the online-state event or the chat event handler. The class keeps no requests itself.
 */
using Client;
using VelMora.Core;

namespace Tarsel.Chat;

/// <summary>Handles messages between two players that appear in no channel, such as friend requests and invitations.</summary>
sealed class ControlMessages(ChatManager chat, IChatEventHandler chatEventHandler)
{
    /// <summary>
    /// Passed for answers and cancellations; only a request itself carries its own expireAt.
    /// </summary>
    const long kNoExpiry = 0;

    /// <summary>
    /// Calls must alternate between true and false. A second true in a row would subscribe the
    /// handlers twice, so that each request went out twice, and one false would then remove only
    /// one of the two.
    /// </summary>
    public void Listen(bool isOn)
    {
        VLRequestManager requests = VLRequestManager.Instance;
        if (isOn)
        {
            GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
            GameActionManager.FriendActions.OnFriendRemoved += chat.RemoveFriend;
            requests.OnNewRequestSent += SendRequestSentMessage;
            // A renewed request goes out exactly like a new one, with its current expireAt.
            requests.OnRequestRenewed += SendRequestSentMessage;
            requests.OnRequestResponseSent += SendRequestResponseSentMessage;
            requests.OnRequestCancel += SendRequestCancelMessage;
        }
        else
        {
            GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
            GameActionManager.FriendActions.OnFriendRemoved -= chat.RemoveFriend;
            requests.OnNewRequestSent -= SendRequestSentMessage;
            requests.OnRequestRenewed -= SendRequestSentMessage;
            requests.OnRequestResponseSent -= SendRequestResponseSentMessage;
            requests.OnRequestCancel -= SendRequestCancelMessage;
        }
    }

    /// <summary>
    /// The switch compares senderId with the ids inside the request. A message whose condition
    /// fails, or whose type has no case here, is dropped without notice.
    /// </summary>
    public void Receive(string senderId, HostedChatMessage message)
    {
        VLRequestData request = VLRequestData.FromDictionary(message.Message);
        // A request and its cancellation must come from the player who asks, and the response from the player who was asked.
        switch (message.Type)
        {
            case ChatMessageType.FriendRequest or ChatMessageType.MatchRequest when request.senderId == senderId:
                VLRequestManager.Instance.AddRequest(VLRequest.FromNotificationData(message.Message), didUserInitiate: false);
                break;
            case ChatMessageType.FriendRequestResponse or ChatMessageType.MatchRequestResponse when request.receiverId == senderId:
                // A missing answer, or one that isn't a bool, counts as a refusal.
                bool didAccept = message.Message.GetValueOrDefault(ChatConstants.ResponseKey) is true;
                VLRequestManager.Instance.ProcessRequestResponseReceived(request.type, request.signature, didAccept);
                break;
            case ChatMessageType.MatchRequestCancel when request.senderId == senderId:
                // A withdrawn invitation takes the same path as a declined one.
                VLRequestManager.Instance.ProcessRequestResponseReceived(request.type, request.signature, didAccept: false);
                break;
            // The friend to remove is the sender, not an id from the content.
            case ChatMessageType.RemoveFriendType: VLFriendManager.Instance.RemoveFriend(senderId); break;
            case ChatMessageType.OnlineStateType:
                var status = (OnlineStatus)VLRequestData.Number(ChatConstants.OnlineStatusKey, message.Message);
                // The message contains no time, and no listener needs one.
                GameActionManager.FriendActions.OnOnlineStateChanged?.Invoke(senderId, status, timeStamp: 0, message.MessageForDisplay);
                break;
            case ChatMessageType.InviteType: chatEventHandler.OnProcessFriendInvite(DetailsOf(senderId, message)); break;
            case ChatMessageType.ReferralAcceptType: chatEventHandler.OnProcessFriendReferralAccept(DetailsOf(senderId, message)); break;
        }
    }

    /// <summary>
    /// The action is null if the key is missing or its value isn't a dictionary.
    /// </summary>
    static FriendMessageDetails DetailsOf(string senderId, HostedChatMessage message) => new(message.SenderName, senderId, message.MessageForDisplay,
        message.SenderAvatarDict, message.Message.GetValueOrDefault(ChatConstants.DeeplinkActionKey) as Dictionary<string, object?>);

    /// <summary>
    /// A named method rather than a lambda, because Listen needs the same delegate again to
    /// unsubscribe.
    /// </summary>
    void OnFriendAdded(VLFriend friend) => chat.AddFriend(friend.playerId);

    void SendRequestSentMessage(VLRequest request)
    {
        // Every type other than MATCH is sent as a friend request.
        var type = request.Type == VLRequestType.MATCH ? ChatMessageType.MatchRequest : ChatMessageType.FriendRequest;
        chat.SendRequest(request.ReceiverId, type, request, request.expireAt);
    }

    void SendRequestResponseSentMessage(VLRequest request, bool didAccept)
    {
        var type = request.Type == VLRequestType.MATCH ? ChatMessageType.MatchRequestResponse : ChatMessageType.FriendRequestResponse;
        // The answer goes back to the player who asked, while requests and cancellations go to
        // ReceiverId.
        chat.SendRequest(request.data.senderId, type, request, kNoExpiry, didAccept);
    }

    /// <summary>Called when the player has withdrawn a request. At present, only invitations to matches can be withdrawn.</summary>
    void SendRequestCancelMessage(VLRequest request)
    {
        // Receive accepts a cancellation only from the player who asked, so none is sent for
        // another player's request.
        if (!request.IsSentByMe) return;
        var type = request.Type == VLRequestType.MATCH ? ChatMessageType.MatchRequestCancel : ChatMessageType.FriendRequestCancel;
        chat.SendRequest(request.ReceiverId, type, request, kNoExpiry);
    }
}
