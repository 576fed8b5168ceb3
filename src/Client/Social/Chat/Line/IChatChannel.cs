using Client;

namespace Tarsel.Chat;

/// <summary>A channel that the player reads.</summary>
public interface IChatChannel
{
    string ChannelId { get; }
    bool IsFriendChat { get; }

    /// <summary>Number of its newest line.</summary>
    long LastMsgId { get; }

    /// <summary>Who reads it now; known of friend chats only.</summary>
    IReadOnlyDictionary<string, IChatUser> Members { get; }
    IReadOnlyCollection<string> MemberIds { get; }

    /// <summary>The two of a friend chat.</summary>
    string[] InvitedFriendIds { get; }
    IReadOnlyList<IChatMessage> Messages { get; }
    int UnreadMessageCount { get; }
    bool HasMember(string memberId);
    IChatUser? GetMember(string memberId);
    void SetOnlineStatus(string memberId, OnlineStatus onlineStatus, string statusMsg);

    /// <summary>Tells whether there was something new.</summary>
    bool MarkAsRead();
}
