namespace Protocol.Rooms;

/// <summary>A chat line, a map ping or a thrown grenade.</summary>
public sealed class ChatDataArgs : EventArgs
{
    public required KeyValues data;
}
