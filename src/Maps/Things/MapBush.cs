namespace Maps;

/// <summary>A hiding spot: who is inside is hard to see.</summary>
public sealed class MapBush
{
    public MapBox Area { get; init; }
    public MapPicture[] Props { get; init; } = [];
}
