using Protocol;

namespace Tarsel.Chat;

/// <summary>A channel with its lines, in the order in which the service numbered them.</summary>
public sealed class HostedChatChannel(string channelId) : IChatChannel
{
    readonly List<IChatMessage> messages = [];
    readonly HashSet<string> members = [];

    /// <summary>The newest line that the player has seen; none before the first lines came.</summary>
    long? cachedLastMsgId;

    public string ChannelId { get; } = channelId;
    public bool IsFriendChat { get; } = channelId.EndsWith(ChatCommands.FRIENDS_END, StringComparison.Ordinal);
    public long LastMsgId { get; private set; }
    public IReadOnlyCollection<string> MemberIds => members;
    public string[] InvitedFriendIds => IsFriendChat ? ChannelId.Split('_')[..2] : [];
    public IReadOnlyList<IChatMessage> Messages => messages;
    public int UnreadMessageCount => messages.Count(message => message.MessageId > cachedLastMsgId && !message.IsSentByMe);
    public long ReadMark => cachedLastMsgId ?? 0;

    /// <param name="lastMsgId">What has been said before counts as read, unless it is known up to where the player read.</param>
    public void Joined(long lastMsgId, IEnumerable<string> memberIds, long? readMark)
    {
        LastMsgId = Math.Max(LastMsgId, lastMsgId);
        cachedLastMsgId ??= readMark ?? lastMsgId;
        members.Clear();
        members.UnionWith(memberIds);
    }

    /// <summary>Gives those that were not here yet.</summary>
    public List<IChatMessage> AddMessages(IEnumerable<IChatMessage> batch)
    {
        long newest = messages.Count > 0 ? messages[^1].MessageId : 0;
        List<IChatMessage> added = [.. batch.Where(message => message.MessageId > newest)];
        messages.AddRange(added);
        if (added.Count > 0) LastMsgId = Math.Max(LastMsgId, added[^1].MessageId);
        return added;
    }

    public void AddMember(string memberId) => members.Add(memberId);
    public void RemoveMember(string memberId) => members.Remove(memberId);
    public bool HasMember(string memberId) => IsFriendChat ? InvitedFriendIds.Contains(memberId) : members.Contains(memberId);

    public bool MarkAsRead()
    {
        if (cachedLastMsgId == LastMsgId) return false;
        cachedLastMsgId = LastMsgId;
        return true;
    }
}
