using Client;

namespace Tarsel.Chat;

/// <summary>Hears what the chat service says.</summary>
public interface IChatListener
{
    void OnConnected();
    void OnDisconnected();
    void OnPrivateMessageReceived(string senderId, HostedChatMessage message);
    void OnJoinChannel(string channelId, long lastMsgId, string[] memberIds);
    void OnGroupMessagesReceived(string channelId, List<IChatMessage> messages);

    /// <summary>Nobody has heard this line: the player says too much in a short time, or the service could not keep it.</summary>
    void OnLineRefused(string channelId, string text, bool isTooFast);
    void OnStatusChanged(string userId, OnlineStatus onlineState, string statusMessage, long lastSeen);

    /// <summary>The server knows of new friends, or of fewer.</summary>
    void OnTiesChanged();
    void OnUserJoinedChannel(string channelId, string userId);
    void OnUserLeftChannel(string channelId, string userId);
}
