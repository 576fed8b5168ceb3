namespace Protocol.Rooms;

/// <summary>A component has new data, which is already in the room's state.</summary>
public sealed class ActorCompUpdatedEventArgs : EventArgs
{
    public required Actor Actor;
    public required string actorId;
    public required string actorType;
    public required Comp CompUpdated;
    public CompData? OldCompData;
}
