using Api;

namespace VelMora.Core;

/// <summary>Events about the messages in the inbox.</summary>
public static class InboxEvents
{
    public delegate void OnInboxRefreshedEvent(IEnumerable<PlayerMessage>? messages);

    public static OnInboxRefreshedEvent? OnInboxRefreshed;
    public static OnInboxRefreshedEvent? OnNewInboxMessage;
}
