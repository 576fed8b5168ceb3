using Tarsel.Core;

namespace Client;

/// <summary>Counts for the missions what the player sends to others: pokes, requests, invitations and messages.</summary>
public sealed class FriendInteractionDataTracker : BaseDataTracker
{
    const string PokeDataKey = "poke", FriendRequestDataKey = "freq", GameInviteDataKey = "finv", ChatMessageSentDataKey = "fmsg",
        InGameChatMessageSentDataKey = "fgmsg";

    public FriendInteractionDataTracker()
    {
        GameActionManager.SDKActions.OnPokeSent += _ => Track(PokeDataKey);
        VLRequestManager.Instance.OnNewRequestSent += OnNewRequestSent;
        GameActionManager.ChatActions.OnChatMessageSent += _ => Track(ChatMessageSentDataKey);
        GameActionManager.ChatActions.OnInGameChatMessageSent += _ => Track(InGameChatMessageSentDataKey);
    }

    void OnNewRequestSent(VLRequest request)
    {
        if (request.IsSentByMe) Track(request.Type == VLRequestType.MATCH ? GameInviteDataKey : FriendRequestDataKey);
    }

    void Track(string key)
    {
        IncrementIntValue(key, 1);
        RaiseTrackedDataUpdated();
    }
}
