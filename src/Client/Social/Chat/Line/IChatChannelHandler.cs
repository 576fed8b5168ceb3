namespace Tarsel.Chat;

/// <summary>Stores the channels that the player has joined, even while there is no connection.</summary>
public interface IChatChannelHandler
{
    void AddChannel(HostedChatChannel channel);
    void RemoveChannel(string channelId);
    HostedChatChannel? GetChannel(string channelId, bool isFriendChat);
    HostedChatChannel? GetChannel(string channelId);
    void ClearChannels();

    /// <summary>Ids of all channels, those of friends first.</summary>
    List<string> GetChannelIdsToSubscribe();
    int GetAllUnreadCount();
    int GetUnReadCountForAllFriendChannels();
    int GetUnreadCountForAllPublicChannels();
}
