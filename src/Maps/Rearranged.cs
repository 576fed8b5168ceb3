using System.Collections.Concurrent;

namespace Maps;

/// <summary>Maps in which a mode has moved something. They are made once and shared like the maps themselves.</summary>
public static class Rearranged
{
    const string kTable = "mCentreObject";

    static readonly ConcurrentDictionary<(MapLayout, string), Lazy<MapLayout>> sMade = new();

    /// <summary>In hide-and-seek the great table is put away: the seekers count there.</summary>
    public static MapLayout WithoutTable(this MapLayout map) => map.Once("table", () =>
    {
        MapBox? table = map.Objects.FirstOrDefault(thing => thing.Name == kTable)?.Solid;
        return map.With(new MapSolids
        {
            High = map.Solids.High,
            Low = [.. map.Solids.Low.Where(shape => !(shape.IsBox && shape.Bounds == table))],
        });
    });

    /// <param name="key">What was changed in it.</param>
    public static MapLayout Once(this MapLayout map, string key, Func<MapLayout> make) => sMade.GetOrAdd((map, key), _ => new(make)).Value;
}
