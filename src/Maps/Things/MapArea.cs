namespace Maps;

/// <summary>A named part of a map.</summary>
public sealed class MapArea
{
    public string Name { get; init; } = "";
    public MapBox Box { get; init; }
}
