namespace Protocol.Rooms;

/// <summary>An actor was removed from the room.</summary>
public sealed class ActorRemovedEventArgs : EventArgs
{
    public required Actor ActorRemoved;
}
