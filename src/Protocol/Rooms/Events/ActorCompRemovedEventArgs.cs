namespace Protocol.Rooms;

/// <summary>An actor lost a component.</summary>
public sealed class ActorCompRemovedEventArgs : EventArgs
{
    public required string actorId;
    public required string actorType;
    public required Comp CompRemoved;
}
