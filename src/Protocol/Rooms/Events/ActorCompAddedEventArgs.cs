namespace Protocol.Rooms;

/// <summary>A component was added to an actor.</summary>
public sealed class ActorCompAddedEventArgs : EventArgs
{
    public required string ActorId;
    public required string ActorType;
    public required Comp CompAdded;
}
