namespace Protocol.Rooms;

/// <summary>An actor was added to the room.</summary>
public sealed class ActorAddedEventArgs : EventArgs
{
    public required Actor ActorAdded;
}
