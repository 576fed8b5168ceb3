namespace Protocol.Rooms;

/// <summary>What changed in one actor.</summary>
public sealed class DiffActor
{
    public string Type = "";
    public string Id = "";
    public List<Comp>? NewComps;
    public List<Comp>? RemovedComps;
    public List<Comp>? UpdatedComps;
}
