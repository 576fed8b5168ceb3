using System.Collections.Concurrent;

namespace Maps;

/// <summary>Maps in which a mode has moved something. They are made once and shared like the maps themselves.</summary>
public static class Rearranged
{
    static readonly ConcurrentDictionary<(MapLayout, string), Lazy<MapLayout>> sMade = new();

    /// <summary>In hide-and-seek the great table is put away, for the seekers count there, and the prison is shut: nobody would look outside.</summary>
    public static MapLayout ForHiding(this MapLayout map) => map.Once("hiding", () =>
    {
        MapBox[] away = [.. map.Objects.Select(thing => thing.Solid).OfType<MapBox>()];
        MapGate[] exits = [.. map.Gates.Where(gate => gate.LeadsOut)];
        return map.With(new MapSolids
        {
            High = [.. map.Solids.High, .. exits.Select(exit => new MapShape(exit.High!.Value))],
            Low = [.. map.Solids.Low.Where(shape => !(shape.IsBox && Array.Exists(away, shape.Bounds.IsAbout))),
                .. exits.Select(exit => new MapShape(exit.Low!.Value))],
        });
    });

    /// <summary>The prison without the holes through which he doesn't fit.</summary>
    /// <param name="who">As the map names him: "cops" or "captured"; all others get through everywhere.</param>
    /// <param name="isShut">The main gate is.</param>
    public static MapLayout AsFoundBy(this MapLayout map, string who, bool isShut) => map.Once(isShut ? who + ", gate shut" : who, () =>
    {
        List<MapShape> low = [.. map.Solids.Low, .. map.Stops.Where(stop => stop.Who == who).Select(stop => new MapShape(stop.Box))];
        List<MapShape> high = [.. map.Solids.High];
        foreach (MapGate gate in map.Gates.Where(g => g.IsMain && isShut))
        {
            if (gate.Low is { } sill) low.Add(new MapShape(sill));
            if (gate.High is { } wing) high.Add(new MapShape(wing));
        }
        return map.With(new MapSolids { High = [.. high], Low = [.. low] });
    });

    /// <param name="key">What was changed in it.</param>
    public static MapLayout Once(this MapLayout map, string key, Func<MapLayout> make) => sMade.GetOrAdd((map, key), _ => new(make)).Value;
}
