using System.Numerics;
using Maps;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>Judges whether a player can have walked where he says he is: not faster than he can, and through no wall.</summary>
public sealed class Footing(RoomWorld world, MapLayout map)
{
    /// <summary>Two clocks never agree quite.</summary>
    const float kHaste = 1.12f;

    /// <summary>Seconds that a slow line may hold back and then bring at once.</summary>
    const double kHeldBack = 1.2;

    /// <summary>A figure's middle never comes nearer to a wall.</summary>
    const float kSkin = 0.05f;

    readonly Dictionary<ClassicSeat, (DateTimeOffset At, float Left)> mSteps = [];
    readonly List<Vector2> mCorners = [];

    /// <summary>Whether he can be there by now. What it allows is paid from the way that he could have gone since.</summary>
    /// <param name="speed">Units a second.</param>
    public bool Allows(ClassicSeat seat, Position to, float speed, bool passesWalls = false)
    {
        Vector2 there = PlaceOf(to);
        if (!map.Bounds.Grown(1).Contains(there)) return false;
        if (seat.Position is not { } last) return true;
        Vector2 here = PlaceOf(last);
        float most = (float)(speed * kHaste * kHeldBack);
        float left = mSteps.TryGetValue(seat, out var step) ? Math.Min(most, step.Left + (float)(world.Now - step.At).TotalSeconds * speed * kHaste) : most;
        float way = passesWalls ? Vector2.Distance(here, there) : WayBetween(here, there, left);
        if (way > left) return false;
        mSteps[seat] = (world.Now, left - way);
        return true;
    }

    /// <summary>The match itself has put him somewhere else.</summary>
    public void Forget(ClassicSeat seat) => mSteps.Remove(seat);

    public static Vector2 PlaceOf(Position position) => new(position.GetPosX(), position.GetPosY());

    /// <summary>Infinite when a wall is in the way and going round it takes longer than <paramref name="most"/>.</summary>
    float WayBetween(Vector2 from, Vector2 to, float most)
    {
        float straight = Vector2.Distance(from, to);
        if (straight > most) return straight;
        if (straight < 0.001f) return 0;
        if (!map.Obstacles.IsFree(to, kSkin)) return float.PositiveInfinity;
        if (map.Obstacles.Reach(from, to, steps: true) == to) return straight;
        if (map.Walk.Find(from, to, mCorners, sample: 1) != PathKind.Complete) return float.PositiveInfinity;
        float round = 0;
        for (int i = 1; i < mCorners.Count; i++) round += Vector2.Distance(mCorners[i - 1], mCorners[i]);
        return round;
    }
}
