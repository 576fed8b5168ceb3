namespace Protocol.Rooms;

/// <summary>What changed in a room; a list that was not sent is absent.</summary>
public sealed class DiffState
{
    public List<Actor>? NewActors;
    public List<DiffActor>? UpdatedActors;
    public List<DiffActor>? RemovedActors;
}
