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

    readonly List<Vector2> mWay = [];

    /// <summary>
    /// Whether the player can have reached a position by now. If there is a path, but the time was too short, they are moved as far as they can have come,
    /// so that nobody is blocked for good.
    /// </summary>
    /// <param name="speed">In units per second.</param>
    public bool Allows(ClassicSeat seat, Position to, float speed, bool passesWalls = false)
    {
        Vector2 there = PlaceOf(to);
        if (!IsOnMap(there)) return false;
        if (seat.Position is not { } last) return true;
        if (!FindWay(seat.Walker, PlaceOf(last), there, passesWalls)) return false;
        return seat.TryWalk(mWay, to, speed);
    }

    /// <returns>The point on the path that the player can have reached; `from` if there is no path.</returns>
    public Vector2 Follow(WalkLimit who, Vector2 from, Vector2 to, float speed, bool passesWalls)
    {
        bool hasWay = IsOnMap(to) && FindWay(who, from, to, passesWalls);
        return hasWay ? who.Walk(mWay, speed) : from;
    }

    public static Vector2 PlaceOf(Position position) => new(position.GetPosX(), position.GetPosY());

    bool IsOnMap(Vector2 place) => map.Bounds.Grown(kEdgeTolerance).Contains(place);

    /// <summary>
    /// Stores the path between two places in <see cref="mWay"/>. Returns false if there is none, or if it is too soon for another search.
    /// </summary>
    bool FindWay(WalkLimit who, Vector2 from, Vector2 to, bool passesWalls)
    {
        mWay.Clear();
        mWay.AddRange([from, to]);
        if (passesWalls || from == to) return true;
        if (!map.Obstacles.IsFree(to, kWallDistance)) return false;
        bool isStraightWayFree = map.Obstacles.Reach(from, to, lowToo: true) == to;
        if (isStraightWayFree) return true;
        if (!who.MaySearch) return false;
        // Both ends must be within one unit of the walkable ground.
        if (map.Walk.Find(from, to, mWay, sample: 1) != PathKind.Complete)
        {
            who.PauseSearch();
            return false;
        }
        // The search may have ended a little beside the place.
        mWay[^1] = to;
        return true;
    }
}
