using System.Numerics;
using Maps;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>Checks whether a player can have walked to the position that their client reports: not too fast, and not through walls.</summary>
public sealed class WalkCheck(MapLayout map)
{
    /// <summary>Least distance between the centre of a figure and a wall, in world units.</summary>
    const float kWallDistance = 0.05f;

    /// <summary>Distance from the edge of the map at which a position outside still counts as being on it, in world units.</summary>
    const float kEdgeTolerance = 1;

    /// <summary>Corners of the path that was found last. Each search uses this list again.</summary>
    readonly List<Vector2> mWay = [];

    /// <summary>
    /// Lets the player walk towards a position. Returns true if they can have arrived by now; the room then moves them there. Otherwise, returns false and
    /// moves them as far along the path as they can have come, so that nobody is blocked for good. Without a path, the player stays in place.
    /// </summary>
    /// <param name="speed">In units per second.</param>
    public bool WalkTowards(ClassicSeat seat, Position to, float speed, bool passesWalls = false)
    {
        Vector2 there = PlaceOf(to);
        if (!IsOnMap(there)) return false;
        if (seat.Position is not { } last) return true;
        List<Vector2>? way = FindWay(seat.Walker, PlaceOf(last), there, passesWalls);
        return way is not null && seat.WalkTowards(way, to, speed);
    }

    /// <returns>The point on the path that the player can have reached; `from` if there is no path.</returns>
    public Vector2 Follow(WalkLimit who, Vector2 from, Vector2 to, float speed, bool passesWalls)
    {
        if (!IsOnMap(to)) return from;
        List<Vector2>? way = FindWay(who, from, to, passesWalls);
        return way is null ? from : who.Walk(way, speed);
    }

    public static Vector2 PlaceOf(Position position) => new(position.GetPosX(), position.GetPosY());

    bool IsOnMap(Vector2 place) => map.Bounds.Grown(kEdgeTolerance).Contains(place);

    /// <summary>Returns the corners of the path between two places; null if there is none, or if it is too soon for another search.</summary>
    List<Vector2>? FindWay(WalkLimit who, Vector2 from, Vector2 to, bool passesWalls)
    {
        // The straight way.
        mWay.Clear();
        mWay.AddRange([from, to]);
        if (passesWalls || from == to) return mWay;
        if (!map.Obstacles.IsFree(to, kWallDistance)) return null;
        bool isStraightWayFree = map.Obstacles.Reach(from, to, lowToo: true) == to;
        if (isStraightWayFree) return mWay;

        // The way around the obstacles.
        if (!who.MaySearch) return null;
        // Both ends must be within one unit of the walkable ground.
        if (map.Walk.Find(from, to, mWay, sample: 1) != PathKind.Complete)
        {
            who.PauseSearch();
            return null;
        }
        // The search may have ended a little beside the place.
        mWay[^1] = to;
        return mWay;
    }
}
