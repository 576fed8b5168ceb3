using Client;

namespace Tarsel.Chat;

/// <summary>Receives the events of the chat service.</summary>
public interface IChatListener
{
    void OnConnected();
    void OnDisconnected();
    void OnPrivateMessageReceived(string senderId, HostedChatMessage message);
    void OnJoinChannel(string channelId, long lastMsgId, string[] memberIds);
    void OnGroupMessagesReceived(string channelId, List<IChatMessage> messages);

    /// <summary>Called when a message wasn't delivered: the player writes too fast, or the service couldn't store it.</summary>
    void OnMessageRefused(string channelId, string text, bool isTooFast);
    void OnStatusChanged(string userId, OnlineStatus onlineState, string statusMessage, long lastSeen);

    /// <summary>Called when the player's friends or blocked players have changed on the server.</summary>
    void OnTiesChanged();
    void OnUserJoinedChannel(string channelId, string userId);
    void OnUserLeftChannel(string channelId, string userId);
}
