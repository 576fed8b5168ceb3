using Api;

namespace VelMora.Core;

/// <summary>Tells the inbox's screens and badge of messages.</summary>
public static class InboxEvents
{
    public delegate void OnInboxRefreshedEvent(IEnumerable<PlayerMessage>? messages);

    public static OnInboxRefreshedEvent? OnInboxRefreshed;
    public static OnInboxRefreshedEvent? OnNewInboxMessage;
}
