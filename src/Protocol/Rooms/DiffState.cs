namespace Protocol.Rooms;

/// <summary>Changes of a room. Lists that weren't sent are null.</summary>
public sealed class DiffState
{
    public List<Actor>? NewActors;
    public List<DiffActor>? UpdatedActors;
    public List<DiffActor>? RemovedActors;
}
