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

    readonly Dictionary<object, (DateTimeOffset At, float Left)> mSteps = [];

    /// <summary>Since when somebody says that he is where he could not be yet.</summary>
    readonly Dictionary<object, DateTimeOffset> mAhead = [];

    /// <summary>Until when nobody looks again for the way of somebody who had none.</summary>
    readonly Dictionary<object, DateTimeOffset> mLostUntil = [];
    readonly List<Vector2> mCorners = [];

    /// <summary>Whether he can be there by now. What it allows is paid from the way that he could have gone since.</summary>
    /// <param name="speed">Units a second.</param>
    public bool Allows(ClassicSeat seat, Position to, float speed, bool passesWalls = false) =>
        Allows(seat, seat.Position is { } last ? PlaceOf(last) : null, PlaceOf(to), speed, seat.Visitor?.Hearing.HeldBack(world.Now) ?? 0, passesWalls);

    /// <param name="heldBack">Seconds that his line has just brought together.</param>
    public bool Allows(object who, Vector2? from, Vector2 there, float speed, double heldBack, bool passesWalls)
    {
        if (!map.Bounds.Grown(1).Contains(there)) return false;
        if (from is not { } here) return true;
        speed *= kHaste;
        float most = (float)(speed * (kHeldBack + heldBack));
        float saved = mSteps.TryGetValue(who, out var step) ? Math.Min(most, step.Left + (float)(world.Now - step.At).TotalSeconds * speed) : most;
        // However much a line brings at once, each step of it was short.
        float left = Math.Min(saved, (float)(speed * kHeldBack));
        // Who was refused gets through when he could have walked there since: nobody is locked out for good.
        if (mAhead.TryGetValue(who, out DateTimeOffset since)) left = Math.Max(left, (float)(world.Now - since).TotalSeconds * speed);
        float way = passesWalls ? Vector2.Distance(here, there) : WayBetween(who, here, there, left);
        if (way > left)
        {
            mAhead.TryAdd(who, world.Now);
            return false;
        }
        mAhead.Remove(who);
        mSteps[who] = (world.Now, Math.Max(0, saved - way));
        return true;
    }

    /// <summary>The match itself has put him somewhere else.</summary>
    public void Forget(object who)
    {
        mSteps.Remove(who);
        mAhead.Remove(who);
        mLostUntil.Remove(who);
    }

    public static Vector2 PlaceOf(Position position) => new(position.GetPosX(), position.GetPosY());

    /// <summary>Infinite when a wall is in the way and going round it takes longer than <paramref name="most"/>.</summary>
    float WayBetween(object who, Vector2 from, Vector2 to, float most)
    {
        float straight = Vector2.Distance(from, to);
        if (straight > most) return straight;
        if (straight < 0.001f) return 0;
        if (!map.Obstacles.IsFree(to, kSkin)) return float.PositiveInfinity;
        if (map.Obstacles.Reach(from, to, steps: true) == to) return straight;
        // Who says hundreds of times a second that he is behind a wall would keep all rooms busy with looking for his way.
        if (mLostUntil.GetValueOrDefault(who) > world.Now) return float.PositiveInfinity;
        float round = WayRound(from, to);
        if (round > most) mLostUntil[who] = world.Now + RoomLoop.Step;
        return round;
    }

    float WayRound(Vector2 from, Vector2 to)
    {
        if (map.Walk.Find(from, to, mCorners, sample: 1) != PathKind.Complete) return float.PositiveInfinity;
        float round = 0;
        for (int i = 1; i < mCorners.Count; i++) round += Vector2.Distance(mCorners[i - 1], mCorners[i]);
        return round;
    }
}
