using Maps;

namespace Client;

/// <summary>Leads me round the walls, and a cop past the holes through which he doesn't fit.</summary>
sealed class WayGuide
{
    /// <summary>A corner that is nearer he has as good as turned.</summary>
    const float kTurned = 1.5f;

    static (MapLayout? Map, bool IsCop, Task<MapLayout>? Work) sHouse;

    readonly List<Vector2> mWay = [];

    static bool IsCop => MatchTraits.Current.Hunters == HunterKind.Cops;

    /// <summary>The house as I find it. To work out its ways takes longer than a frame.</summary>
    internal static Task<MapLayout> House(MapLayout map)
    {
        if (sHouse is not { Work: { } work } || sHouse.Map != map || sHouse.IsCop != IsCop)
        {
            bool isCop = IsCop;
            work = Task.Run(() =>
            {
                var house = isCop ? map.AsFoundBy("cops", isShut: true) : map;
                _ = house.Walk;
                return house;
            });
            sHouse = (map, isCop, work);
        }
        return work;
    }

    /// <summary>Where the way there turns next.</summary>
    public Vector2 Toward(Vector2 from, Vector2 to)
    {
        if (!Find(from, to)) return to;
        foreach (var corner in mWay)
            if (Vector2.Distance(corner, from) > kTurned) return corner;
        return to;
    }

    /// <summary>Of those places the one to which I walk least.</summary>
    public Vector2? Nearest(Vector2 from, IEnumerable<Vector2> places)
    {
        Vector2? nearest = null;
        float shortest = float.MaxValue;
        foreach (var place in places.OrderBy(place => Vector2.Distance(from, place)))
        {
            // no way is shorter than the straight one
            if (Vector2.Distance(from, place) >= shortest) break;
            float length = LengthOfWay(from, place);
            if (length < shortest) (nearest, shortest) = (place, length);
        }
        return nearest;
    }

    float LengthOfWay(Vector2 from, Vector2 to) =>
        Find(from, to) ? mWay.Zip(mWay.Skip(1), Vector2.Distance).Sum() : Vector2.Distance(from, to);

    bool Find(Vector2 from, Vector2 to) => MapThings.Layout is { } map && House(map) is { IsCompletedSuccessfully: true } house
        && house.Result.Walk.Find(from, to, mWay) != PathKind.None;
}
