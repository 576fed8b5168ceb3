namespace Protocol.Rooms;

/// <summary>A player has sent a chat message or a ping, or has thrown a grenade.</summary>
public sealed class ChatDataArgs : EventArgs
{
    public required KeyValues data;
}
