namespace Maps;

/// <summary>A barrier that stops only one group of players.</summary>
public sealed class MapStop
{
    public string Who { get; init; } = "";
    public MapBox Box { get; init; }

    /// <summary>Image of the barrier, which only the players whom it stops can see; null if it has none.</summary>
    public string? Art { get; init; }
}
