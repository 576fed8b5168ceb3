using System.Collections.Concurrent;

namespace Maps;

/// <summary>Maps in which a mode has moved something. They are made once and shared like the maps themselves.</summary>
public static class Rearranged
{
    static readonly ConcurrentDictionary<(MapLayout, string), Lazy<MapLayout>> sMade = new();

    /// <summary>In hide-and-seek the great table is put away: the seekers count there.</summary>
    public static MapLayout WithoutTable(this MapLayout map) => map.Once("table", () =>
    {
        MapBox[] away = [.. map.Objects.Select(thing => thing.Solid).OfType<MapBox>()];
        return map.With(new MapSolids
        {
            High = map.Solids.High,
            Low = [.. map.Solids.Low.Where(shape => !(shape.IsBox && Array.Exists(away, shape.Bounds.IsAbout)))],
        });
    });

    /// <param name="key">What was changed in it.</param>
    public static MapLayout Once(this MapLayout map, string key, Func<MapLayout> make) => sMade.GetOrAdd((map, key), _ => new(make)).Value;
}
