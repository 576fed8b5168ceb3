namespace Protocol.Rooms;

/// <summary>An actor has a new component.</summary>
public sealed class ActorCompAddedEventArgs : EventArgs
{
    public required string ActorId;
    public required string ActorType;
    public required Comp CompAdded;
}
