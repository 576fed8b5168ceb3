namespace Protocol.Rooms;

/// <summary>An actor came into the room.</summary>
public sealed class ActorAddedEventArgs : EventArgs
{
    public required Actor ActorAdded;
}
