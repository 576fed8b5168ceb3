using Maps;

namespace Client;

/// <summary>Finds the next corner on the way to a target. In modes with cops, ways avoid the holes in the prison's walls, since cops don't fit.</summary>
sealed class WayGuide
{
    /// <summary>Distance in units below which the player has practically reached a corner.</summary>
    const float kCornerDistance = 1.5f;

    static (MapLayout? Map, bool HasCops, Task<MapLayout>? Work) sPrepared;

    readonly List<Vector2> mPath = [];

    /// <summary>
    /// The map in which paths are searched. In modes with cops, it has all walls that stop cops. Its paths are prepared in the background, to avoid a long
    /// frame.
    /// </summary>
    internal static Task<MapLayout> PreparedMap(MapLayout map)
    {
        bool hasCops = MatchTraits.Current.Hunters == HunterKind.Cops;
        if (sPrepared.Work is { } prepared && sPrepared.Map == map && sPrepared.HasCops == hasCops) return prepared;
        var work = Task.Run(() =>
        {
            var searchedMap = hasCops ? map.AsFoundBy("cops", isGateShut: true) : map;
            // The graph of paths is created when it is first read, which takes a while.
            _ = searchedMap.Walk;
            return searchedMap;
        });
        sPrepared = (map, hasCops, work);
        return work;
    }

    /// <summary>The next corner on the way to a target, or the target itself.</summary>
    public Vector2 Toward(Vector2 from, Vector2 to)
    {
        if (!Find(from, to)) return to;
        foreach (var corner in mPath)
            if (Vector2.Distance(corner, from) > kCornerDistance) return corner;
        return to;
    }

    /// <summary>The place to which the way is shortest; null if there are no places.</summary>
    public Vector2? Nearest(Vector2 from, IEnumerable<Vector2> places)
    {
        Vector2? nearest = null;
        float shortest = float.MaxValue;
        foreach (var place in places.OrderBy(place => Vector2.Distance(from, place)))
        {
            // No way is shorter than the straight line.
            if (Vector2.Distance(from, place) >= shortest) break;
            float length = LengthOfWay(from, place);
            if (length < shortest)
            {
                nearest = place;
                shortest = length;
            }
        }
        return nearest;
    }

    float LengthOfWay(Vector2 from, Vector2 to)
    {
        if (!Find(from, to)) return Vector2.Distance(from, to);
        double length = 0;
        for (int i = 1; i < mPath.Count; i++) length += Vector2.Distance(mPath[i - 1], mPath[i]);
        return (float)length;
    }

    /// <summary>Finds a path and stores its corners, including start and end. Returns false if there is none, or if the map isn't prepared yet.</summary>
    bool Find(Vector2 from, Vector2 to)
    {
        if (MapThings.Layout is not { } map) return false;
        var prepared = PreparedMap(map);
        return prepared.IsCompletedSuccessfully && prepared.Result.Walk.Find(from, to, mPath) != PathKind.None;
    }
}
