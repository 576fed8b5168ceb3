using Maps;

namespace Client;

/// <summary>Leads a cop round the walls, and past the holes through which he doesn't fit.</summary>
sealed class CopGuide
{
    /// <summary>A corner that is nearer he has as good as turned.</summary>
    const float kTurned = 1.5f;

    static (MapLayout? Of, Task<MapLayout>? Work) sPrison;

    readonly List<Vector2> mWay = [];

    /// <summary>The prison as cops find it. To work out its ways takes longer than a frame.</summary>
    internal static Task<MapLayout> Prison(MapLayout map)
    {
        if (sPrison is not { Work: { } work } || sPrison.Of != map)
        {
            work = Task.Run(() =>
            {
                var prison = map.AsFoundBy("cops", isShut: true);
                _ = prison.Walk;
                return prison;
            });
            sPrison = (map, work);
        }
        return work;
    }

    /// <summary>Where his way there turns next.</summary>
    public Vector2 Toward(Vector2 from, Vector2 to)
    {
        if (MapThings.Layout is not { } map) return to;
        var prison = Prison(map);
        if (!prison.IsCompletedSuccessfully || prison.Result.Walk.Find(from, to, mWay) == PathKind.None) return to;
        foreach (var corner in mWay)
            if (Vector2.Distance(corner, from) > kTurned) return corner;
        return to;
    }
}
