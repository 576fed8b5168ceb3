using Protocol.Rooms.Classic;

namespace Client;

/// <summary>A line of room chat.</summary>
public sealed class NewChatEvent : CoreEvent
{
    public PlayerChat? PlayerChat;
}
