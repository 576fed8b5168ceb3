using Protocol.Rooms.Classic;

namespace Client;

/// <summary>A chat message in the room has been received.</summary>
public sealed class NewChatEvent : CoreEvent
{
    public PlayerChat? PlayerChat;
}
