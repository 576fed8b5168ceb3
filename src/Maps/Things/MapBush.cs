namespace Maps;

/// <summary>A hiding spot, such as a bush. Players inside are hard to see.</summary>
public sealed class MapBush
{
    public MapBox Area { get; init; }
    public MapPicture[] Props { get; init; } = [];
}
