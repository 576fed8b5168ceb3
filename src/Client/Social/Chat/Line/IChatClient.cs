using Client;

namespace Tarsel.Chat;

/// <summary>
/// Connection to the text chat. What is sent while it is closed is lost, except for messages to a channel: they are sent after a reconnect, if it comes soon
/// enough.
/// </summary>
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
