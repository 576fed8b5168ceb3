using Client;

namespace Tarsel.Chat;

/// <summary>A channel that the player has joined.</summary>
public interface IChatChannel
{
    string ChannelId { get; }
    bool IsFriendChat { get; }

    /// <summary>Number of the newest message.</summary>
    long LastMsgId { get; }

    /// <summary>Players who have joined the channel, by id. Known for channels of friends only.</summary>
    IReadOnlyDictionary<string, IChatUser> Members { get; }
    IReadOnlyCollection<string> MemberIds { get; }

    /// <summary>Ids of the two friends; empty for a public channel.</summary>
    string[] InvitedFriendIds { get; }
    IReadOnlyList<IChatMessage> Messages { get; }
    int UnreadMessageCount { get; }
    bool HasMember(string memberId);
    IChatUser? GetMember(string memberId);
    void SetOnlineStatus(string memberId, OnlineStatus onlineStatus, string statusMsg);

    /// <summary>Marks all messages as read. Returns false if they already were.</summary>
    bool MarkAsRead();
}
