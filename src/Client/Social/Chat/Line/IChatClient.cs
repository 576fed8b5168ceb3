using Client;

namespace Tarsel.Chat;

/// <summary>Connection to the text chat. What is sent without a connection is lost. Only messages to a channel are kept for a while.</summary>
public interface IChatClient
{
    bool IsConnected { get; }
    bool IsConnecting { get; }
    void Connect(string userId, OnlineStatus onlineStatus, string statusMsg);
    void Disconnect();

    /// <summary>Handles what has arrived since the last call.</summary>
    void Service();

    /// <summary>Id of the channel that the player shares with a friend. The friend's client gets the same id.</summary>
    string Get1v1ChannelId(string friendId);

    /// <summary>Joins channels, each with the number of the last message that has arrived from it. The service sends only the later ones.</summary>
    void JoinChannels(IEnumerable<(string Id, long After)> channels);
    void LeaveChannel(string channelId);
    void SendChannelMessage(string channelId, Dictionary<string, object?> message);
    void SendPrivateMessage(string receiverId, Dictionary<string, object?> message);
    void SetOnlineStatus(OnlineStatus onlineState, string statusMessage);
    void AddFriends(IEnumerable<string> userIds);
    void RemoveFriends(IEnumerable<string> userIds);
}
