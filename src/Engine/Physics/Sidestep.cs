using System.Numerics;

namespace Engine;

/// <summary>Leads a body that has run into a corner round it, as anybody would walk.</summary>
sealed class Sidestep(Solid solid)
{
    const float kStopped = 0.3f, kSlowest = 0.5f, kPatience = 3;
    const float kTry = 0.08f, kPast = 0.6f, kTouching = 0.12f, kSkin = 0.04f;

    /// <summary>Round feet slide by themselves when no more than their rim still touches.</summary>
    const float kCore = 0.5f;

    static readonly Collider[] sMet = new Collider[32];

    Vector2 mWay, mAside, mReached;
    int mStops;

    /// <summary>After a step: what has become of the velocity.</summary>
    public void Reached(Vector2 velocity) => mReached = velocity;

    /// <summary>Before a step.</summary>
    /// <param name="furthest">So much of the corner may stand before its middle.</param>
    public Vector2 Turn(Vector2 velocity, float furthest)
    {
        float speed = velocity.Length();
        if (speed < kSlowest || FeetOf(solid) is not { } feet) return Straight(velocity);
        var way = velocity / speed;
        if (mAside != default)
        {
            if (Vector2.Dot(way, mWay) < 0.95f || IsFree(feet, way * kTouching)) return Straight(velocity);
            return Vector2.Normalize(mAside + way / 2) * speed;
        }
        // who slides along a wall is on his way
        mStops = mReached.Length() < kStopped * speed ? mStops + 1 : 0;
        if (mStops < kPatience) return velocity;
        mStops = 0;
        if (IsFree(feet, way * kTouching)) return velocity;
        (mWay, mAside) = (way, WayRound(feet, way, furthest + feet.Bounds.Width / 2 * CoreOf(feet)));
        return velocity;
    }

    Vector2 Straight(Vector2 velocity)
    {
        (mAside, mStops) = (default, 0);
        return velocity;
    }

    static Vector2 WayRound(Collider feet, Vector2 way, float furthest)
    {
        var side = new Vector2(-way.Y, way.X);
        bool left = true, right = true;
        for (float aside = kTry; aside <= furthest && (left || right); aside += kTry)
        {
            if (left && (left = IsFree(feet, side * aside)) && IsOpen(feet, side * aside, way)) return side;
            if (right && (right = IsFree(feet, -side * aside)) && IsOpen(feet, -side * aside, way)) return -side;
        }
        return default;
    }

    static bool IsOpen(Collider feet, Vector2 from, Vector2 way) =>
        IsFree(feet, from + way * kPast / 2, CoreOf(feet)) && IsFree(feet, from + way * kPast, CoreOf(feet));

    static float CoreOf(Collider feet) => feet is CircleCollider ? kCore : 1;

    /// <summary>Whether they could stand there; others who walk make room by themselves.</summary>
    static bool IsFree(Collider feet, Vector2 from, float core = 1)
    {
        var (place, touches) = (feet.Bounds, new Layers((int)feet.Fixtures[0].CollidesWith));
        int count = feet is CircleCollider
            ? Physics.Overlap(place.Center + from, place.Width / 2 * core - kSkin, sMet, touches)
            : Physics.Overlap(new Box(place.X + from.X + kSkin, place.Y + from.Y + kSkin, place.Width - 2 * kSkin, place.Height - 2 * kSkin), sMet, touches);
        bool isFree = true;
        for (int i = 0; i < count; i++)
            if (sMet[i] is { Trigger: false, Solid.HasBody: false }) isFree = false;
        Array.Clear(sMet, 0, count);
        return isFree;
    }

    static Collider? FeetOf(Solid solid)
    {
        foreach (var collider in solid.Colliders)
            if (!collider.Trigger && collider.Fixtures.Count > 0) return collider;
        return null;
    }
}
