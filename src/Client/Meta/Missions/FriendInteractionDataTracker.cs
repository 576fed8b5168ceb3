/*
 * Turns events about sent pokes, requests and messages into counts for missions. The constructor
 * subscribes to the events, each handler picks a key, and Track raises that key's count in the
 * base class and announces the change. Dispose ends the subscriptions.
 */
using Tarsel.Chat;
using Tarsel.Core;

namespace Client;

/// <summary>Counts for missions what the player sends to others: pokes, friend requests, invitations and messages.</summary>
public sealed class FriendInteractionDataTracker : BaseDataTracker, IDisposable
{
    const string PokeDataKey = "poke", FriendRequestDataKey = "freq", GameInviteDataKey = "finv", ChatMessageSentDataKey = "fmsg",
        InGameChatMessageSentDataKey = "fgmsg";

    public FriendInteractionDataTracker()
    {
        GameActionManager.SDKActions.OnPokeSent += OnPokeSent;
        VLRequestManager.Instance.OnNewRequestSent += OnNewRequestSent;
        GameActionManager.ChatActions.OnChatMessageSent += OnChatMessageSent;
        GameActionManager.ChatActions.OnInGameChatMessageSent += OnInGameChatMessageSent;
    }

    /// <summary>
    /// Must mirror the constructor: an event that is still subscribed keeps this tracker alive and
    /// counting.
    /// </summary>
    public void Dispose()
    {
        GameActionManager.SDKActions.OnPokeSent -= OnPokeSent;
        VLRequestManager.Instance.OnNewRequestSent -= OnNewRequestSent;
        GameActionManager.ChatActions.OnChatMessageSent -= OnChatMessageSent;
        GameActionManager.ChatActions.OnInGameChatMessageSent -= OnInGameChatMessageSent;
    }

    void OnPokeSent(Dictionary<string, object?> poke) => Track(PokeDataKey);
    void OnChatMessageSent(IChatChannel? channel) => Track(ChatMessageSentDataKey);
    void OnInGameChatMessageSent(IChatChannel? channel) => Track(InGameChatMessageSentDataKey);

    void OnNewRequestSent(VLRequest request)
    {
        // Requests from others don't count. A MATCH request counts as "finv", any other type as
        // "freq".
        if (request.IsSentByMe) Track(request.Type == VLRequestType.MATCH ? GameInviteDataKey : FriendRequestDataKey);
    }

    void Track(string key)
    {
        // Counts before raising the event, so that listeners see the new number.
        IncrementIntValue(key, 1);
        RaiseTrackedDataUpdated();
    }
}
