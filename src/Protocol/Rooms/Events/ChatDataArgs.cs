namespace Protocol.Rooms;

/// <summary>A player has sent a chat message or a ping.</summary>
public sealed class ChatDataArgs : EventArgs
{
    public required KeyValues data;
}
