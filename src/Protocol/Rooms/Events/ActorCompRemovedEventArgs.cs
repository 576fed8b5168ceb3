namespace Protocol.Rooms;

/// <summary>A component was removed from an actor.</summary>
public sealed class ActorCompRemovedEventArgs : EventArgs
{
    public required string actorId;
    public required string actorType;
    public required Comp CompRemoved;
}
