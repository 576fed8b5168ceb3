using Client;
using Protocol;

namespace Tarsel.Chat;

/// <summary>A channel with its lines, in the order in which the service numbered them.</summary>
public sealed class HostedChatChannel(string channelId) : IChatChannel
{
    /// <summary>As many as the service keeps. A game may run for days, and whoever opens the chat lays out all of them.</summary>
    const int kKept = 100;

    readonly List<IChatMessage> messages = [];
    readonly Dictionary<string, IChatUser> members = [];

    /// <summary>The newest line that the player has seen; none before the first lines came.</summary>
    long? cachedLastMsgId;

    public string ChannelId { get; } = channelId;
    public bool IsFriendChat { get; } = channelId.EndsWith(ChatCommands.FRIENDS_END, StringComparison.Ordinal);
    public long LastMsgId { get; private set; }
    public IReadOnlyDictionary<string, IChatUser> Members => members;
    public IReadOnlyCollection<string> MemberIds => members.Keys;
    public string[] InvitedFriendIds => IsFriendChat ? ChannelId.Split('_')[..2] : [];
    public IReadOnlyList<IChatMessage> Messages => messages;

    /// <summary>Who has answered had read what stood before, even if he did it on another computer.</summary>
    public int UnreadMessageCount =>
        messages.Skip(messages.FindLastIndex(message => message.IsSentByMe) + 1).Count(message => message.MessageId > cachedLastMsgId);

    /// <param name="lastMsgId">What has been said before counts as read, unless it is known up to where the player read.</param>
    public void Joined(long lastMsgId, IEnumerable<string> memberIds, long? readMark)
    {
        LastMsgId = Math.Max(LastMsgId, lastMsgId);
        cachedLastMsgId ??= readMark ?? lastMsgId;
        members.Clear();
        foreach (string id in memberIds) AddMember(id);
    }

    /// <summary>Gives those that were not here yet.</summary>
    public List<IChatMessage> AddMessages(IEnumerable<IChatMessage> batch)
    {
        List<IChatMessage> added = [.. batch.Except(messages, new ChatMessageComparer())];
        messages.AddRange(added);
        foreach (var message in added)
            if (members.TryGetValue(message.SenderId, out var sender)) sender.Name = message.SenderName;
        if (added.Count > 0) LastMsgId = Math.Max(LastMsgId, added[^1].MessageId);
        if (messages.Count > kKept) messages.RemoveRange(0, messages.Count - kKept);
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
