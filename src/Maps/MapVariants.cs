using System.Collections.Concurrent;

namespace Maps;

/// <summary>Variants of maps with other solids. Each is made once and shared, like the maps themselves.</summary>
public static class MapVariants
{
    static readonly ConcurrentDictionary<(MapLayout, string), Lazy<MapLayout>> sVariants = new();

    /// <summary>
    /// The map for hide-and-seek. The table with the bell is removed, since the seekers count there. The exits of the prison are shut, since nobody would
    /// search outside.
    /// </summary>
    public static MapLayout ForHiding(this MapLayout map) => map.GetVariant("hiding", () =>
    {
        // The table is the only solid object on these maps.
        MapBox[] tables = [.. map.Objects.Select(thing => thing.Solid).OfType<MapBox>()];
        MapGate[] exits = [.. map.Gates.Where(gate => gate.LeadsOut)];
        return map.With(new MapSolids
        {
            High = [.. map.Solids.High, .. exits.Select(exit => new MapShape(exit.High!.Value))],
            Low = [.. map.Solids.Low.Where(shape => !IsTable(shape)), .. exits.Select(exit => new MapShape(exit.Low!.Value))],
        });

        bool IsTable(MapShape shape) => shape.IsBox && Array.Exists(tables, shape.Bounds.IsNearlyEqualTo);
    });

    /// <summary>The prison as it is for one group of players: passages that are closed to them are solid.</summary>
    /// <param name="who">Name of the group in the map: "cops" or "captured". For any other name, only the main gate can be shut.</param>
    /// <param name="isGateShut">True if the main gate is shut.</param>
    public static MapLayout AsFoundBy(this MapLayout map, string who, bool isGateShut)
    {
        string key = isGateShut ? who + ", gate shut" : who;
        return map.GetVariant(key, Make);

        MapLayout Make()
        {
            List<MapShape> low = [.. map.Solids.Low, .. map.Stops.Where(stop => stop.Who == who).Select(stop => new MapShape(stop.Box))];
            List<MapShape> high = [.. map.Solids.High];
            foreach (MapGate gate in map.Gates.Where(gate => gate.IsMain && isGateShut))
            {
                if (gate.Low is { } sill) low.Add(new MapShape(sill));
                if (gate.High is { } wing) high.Add(new MapShape(wing));
            }
            return map.With(new MapSolids { High = [.. high], Low = [.. low] });
        }
    }

    /// <summary>Returns a variant of the map, which is made when first asked for.</summary>
    /// <param name="key">Name of the variant, unique for this map.</param>
    public static MapLayout GetVariant(this MapLayout map, string key, Func<MapLayout> make) => sVariants.GetOrAdd((map, key), _ => new(make)).Value;
}
