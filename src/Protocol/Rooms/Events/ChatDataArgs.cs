namespace Protocol.Rooms;

/// <summary>A player has sent a chat message, set a ping on the map or thrown a grenade.</summary>
public sealed class ChatDataArgs : EventArgs
{
    public required KeyValues data;
}
