namespace Tarsel.Chat;

/// <summary>All channels that the player reads; they stay when the line breaks.</summary>
public interface IChatChannelHandler
{
    void AddChannel(HostedChatChannel channel);
    void RemoveChannel(string channelId);
    HostedChatChannel? GetChannel(string channelId, bool isFriendChat);
    HostedChatChannel? GetChannel(string channelId);
    void ClearChannels();

    /// <summary>Those of friends first.</summary>
    List<string> GetChannelIdsToSubscribe();
    int GetAllUnreadCount();
    int GetUnReadCountForAllFriendChannels();
    int GetUnreadCountForAllPublicChannels();
}
