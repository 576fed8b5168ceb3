using System.Numerics;
using Maps;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>Judges whether a player can have walked where he says he is: not faster than he can, and through no wall.</summary>
public sealed class Footing(MapLayout map)
{
    /// <summary>A figure's middle never comes nearer to a wall.</summary>
    const float kSkin = 0.05f;

    readonly List<Vector2> mWay = [];

    /// <summary>Whether he can be there by now. If not, he comes as far as he can: nobody is locked out for good.</summary>
    /// <param name="speed">Units a second.</param>
    public bool Allows(ClassicSeat seat, Position to, float speed, bool passesWalls = false)
    {
        Vector2 there = PlaceOf(to);
        if (seat.Position is not { } last) return IsOnMap(there);
        return IsOnMap(there) && FindWay(seat.Walker, PlaceOf(last), there, passesWalls) && seat.Walks(mWay, to, speed);
    }

    /// <returns>How far he has come on his way there.</returns>
    public Vector2 Follow(Walker who, Vector2 from, Vector2 there, float speed, bool passesWalls) =>
        IsOnMap(there) && FindWay(who, from, there, passesWalls) ? who.Walk(mWay, speed) : from;

    public static Vector2 PlaceOf(Position position) => new(position.GetPosX(), position.GetPosY());

    bool IsOnMap(Vector2 place) => map.Bounds.Grown(1).Contains(place);

    bool FindWay(Walker who, Vector2 from, Vector2 to, bool passesWalls)
    {
        mWay.Clear();
        mWay.AddRange([from, to]);
        if (passesWalls || from == to) return true;
        if (!map.Obstacles.IsFree(to, kSkin)) return false;
        if (map.Obstacles.Reach(from, to, steps: true) == to) return true;
        if (!who.MayAskTheWay) return false;
        if (map.Walk.Find(from, to, mWay, sample: 1) != PathKind.Complete)
        {
            who.IsLost();
            return false;
        }
        mWay[^1] = to;
        return true;
    }
}
