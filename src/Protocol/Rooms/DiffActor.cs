/*
 * Groups one actor's component changes by kind; each list starts as null.
 */
namespace Protocol.Rooms;

/// <summary>Changes of one actor.</summary>
public sealed class DiffActor
{
    public string Type = "";
    public string Id = "";
    public List<Comp>? NewComps;
    public List<Comp>? RemovedComps;
    public List<Comp>? UpdatedComps;
}
