using Api;

namespace VelMora.Core;

/// <summary>Events for the screens and badges of the inbox.</summary>
public static class InboxEvents
{
    public delegate void OnInboxRefreshedEvent(IEnumerable<PlayerMessage>? messages);

    public static OnInboxRefreshedEvent? OnInboxRefreshed;
    public static OnInboxRefreshedEvent? OnNewInboxMessage;
}
