using Client;

namespace Tarsel.Chat;

/// <summary>The line over which players talk. What it can't send is lost, but for the lines of a channel.</summary>
public interface IChatClient
{
    bool IsConnected { get; }
    bool IsConnecting { get; }
    void Connect(string userId, OnlineStatus onlineStatus, string statusMsg);
    void Disconnect();

    /// <summary>Hears what has come since the last time.</summary>
    void Service();

    /// <summary>The same for both friends.</summary>
    string Get1v1ChannelId(string friendId);

    /// <summary>Each with the number of its last line that is known here.</summary>
    void JoinChannels(IEnumerable<(string Id, long After)> channels);
    void LeaveChannel(string channelId);
    void SendChannelMessage(string channelId, Dictionary<string, object?> message);
    void SendPrivateMessage(string receiverId, Dictionary<string, object?> message);
    void SetOnlineStatus(OnlineStatus onlineState, string statusMessage);
    void AddFriends(IEnumerable<string> userIds);
    void RemoveFriends(IEnumerable<string> userIds);
}
