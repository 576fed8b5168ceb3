namespace Protocol.Rooms;

/// <summary>An actor is gone from the room.</summary>
public sealed class ActorRemovedEventArgs : EventArgs
{
    public required Actor ActorRemoved;
}
