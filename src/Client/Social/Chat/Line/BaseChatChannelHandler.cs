/*
 * Keeps each channel in one of two dictionaries, chosen by whether it is a friend chat. Lookups,
 * the id list and the unread counts all read these two, and the counts are summed anew on each
 * call.
 */
namespace Tarsel.Chat;

/// <summary>Stores the player's channels, with separate lists for friends' and public channels.</summary>
public sealed class BaseChatChannelHandler : IChatChannelHandler
{
    readonly Dictionary<string, HostedChatChannel> privateChannels = [];
    readonly Dictionary<string, HostedChatChannel> publicChannels = [];

    /// <summary>
    /// A channel with the same id is replaced, along with its messages and read mark.
    /// </summary>
    public void AddChannel(HostedChatChannel channel) => ChannelsOf(channel.IsFriendChat)[channel.ChannelId] = channel;

    /// <summary>
    /// The id alone is given, so both lists are tried; an unknown id does nothing.
    /// </summary>
    public void RemoveChannel(string channelId)
    {
        privateChannels.Remove(channelId);
        publicChannels.Remove(channelId);
    }

    public HostedChatChannel? GetChannel(string channelId, bool isFriendChat) => ChannelsOf(isFriendChat).GetValueOrDefault(channelId);
    public HostedChatChannel? GetChannel(string channelId) => GetChannel(channelId, isFriendChat: true) ?? GetChannel(channelId, isFriendChat: false);

    public void ClearChannels()
    {
        privateChannels.Clear();
        publicChannels.Clear();
    }

    /// <summary>
    /// Returns a copy, so channels may be added or removed while the caller goes through it.
    /// </summary>
    public List<string> GetChannelIdsToSubscribe() => [.. privateChannels.Keys, .. publicChannels.Keys];

    public int GetAllUnreadCount() => GetUnreadCountForAllPublicChannels() + GetUnReadCountForAllFriendChannels();
    public int GetUnReadCountForAllFriendChannels() => privateChannels.Values.Sum(channel => channel.UnreadMessageCount);
    public int GetUnreadCountForAllPublicChannels() => publicChannels.Values.Sum(channel => channel.UnreadMessageCount);

    Dictionary<string, HostedChatChannel> ChannelsOf(bool isFriendChat) => isFriendChat ? privateChannels : publicChannels;
}
