using Client;
using Protocol;

namespace Tarsel.Chat;

/// <summary>A channel with its last messages.</summary>
public sealed class HostedChatChannel(string channelId) : IChatChannel
{
    /// <summary>Number of messages kept, the same as on the server. More would slow down opening the chat, which measures all of them.</summary>
    const int kMaxMessages = 100;

    readonly List<IChatMessage> messages = [];
    readonly Dictionary<string, IChatUser> members = [];

    /// <summary>Number of the newest message that the player has read; null before the channel is joined.</summary>
    long? cachedLastMsgId;

    public string ChannelId { get; } = channelId;
    public bool IsFriendChat { get; } = channelId.EndsWith(ChatCommands.FRIENDS_END, StringComparison.Ordinal);
    public long LastMsgId { get; private set; }
    public IReadOnlyDictionary<string, IChatUser> Members => members;
    public IReadOnlyCollection<string> MemberIds => members.Keys;

    // The id of a friend chat begins with the ids of the two friends, separated by "_".
    public string[] InvitedFriendIds => IsFriendChat ? ChannelId.Split('_')[..2] : [];
    public IReadOnlyList<IChatMessage> Messages => messages;

    /// <summary>Number of unread messages. All before the player's last message count as read, even if that was sent from another device.</summary>
    public int UnreadMessageCount
    {
        get
        {
            int lastOwn = messages.FindLastIndex(message => message.IsSentByMe);
            return messages.Skip(lastOwn + 1).Count(message => message.MessageId > cachedLastMsgId);
        }
    }

    /// <summary>Called when the player has joined, and again after each reconnect.</summary>
    /// <param name="lastMsgId">Number of the channel's last message.</param>
    /// <param name="readMark">Number of the last message that the player has read; null if all count as read. Used only the first time.</param>
    public void Joined(long lastMsgId, IEnumerable<string> memberIds, long? readMark)
    {
        LastMsgId = Math.Max(LastMsgId, lastMsgId);
        cachedLastMsgId ??= readMark ?? lastMsgId;
        members.Clear();
        foreach (string id in memberIds) AddMember(id);
    }

    /// <summary>Adds messages, and returns those that are new.</summary>
    public List<IChatMessage> AddMessages(IEnumerable<IChatMessage> batch)
    {
        List<IChatMessage> added = [.. batch.Except(messages, new ChatMessageComparer())];
        messages.AddRange(added);
        foreach (var message in added)
            if (members.TryGetValue(message.SenderId, out var sender)) sender.Name = message.SenderName;
        if (added.Count > 0) LastMsgId = Math.Max(LastMsgId, added[^1].MessageId);
        if (messages.Count > kMaxMessages) messages.RemoveRange(0, messages.Count - kMaxMessages);
        return added;
    }

    public void AddMember(string memberId) => members[memberId] = new BaseChatUser(memberId);
    public IChatUser? GetMember(string memberId) => members.GetValueOrDefault(memberId);
    public void RemoveMember(string memberId) => members.Remove(memberId);
    public bool HasMember(string memberId) => IsFriendChat ? InvitedFriendIds.Contains(memberId) : members.ContainsKey(memberId);

    public void SetOnlineStatus(string memberId, OnlineStatus onlineStatus, string statusMsg)
    {
        if (GetMember(memberId) is BaseChatUser member) member.SetOnlineStatus(onlineStatus, statusMsg);
    }

    public bool MarkAsRead()
    {
        if (cachedLastMsgId == LastMsgId) return false;
        cachedLastMsgId = LastMsgId;
        return true;
    }
}
