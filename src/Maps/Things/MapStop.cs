namespace Maps;

/// <summary>A line that only some people cannot cross.</summary>
public sealed class MapStop
{
    public string Who { get; init; } = "";
    public MapBox Box { get; init; }

    /// <summary>What those see there who are stopped.</summary>
    public string? Art { get; init; }
}
