using System.Numerics;

namespace Engine;

/// <summary>Leads a body that has run into a corner round it, as anybody would walk.</summary>
sealed class Sidestep(Solid solid)
{
    const float kStopped = 0.3f, kSlowest = 0.5f, kPatience = 3;
    const float kAslant = 0.35f;
    const int kPasses = 6;
    const float kTry = 0.08f, kPast = 0.6f, kTouching = 0.12f, kSkin = 0.04f;

    /// <summary>Round feet slide by themselves when no more than their rim still touches.</summary>
    const float kCore = 0.5f;

    static readonly Collider[] sMet = new Collider[32];

    /// <summary>Where he wants to go, and which part of that a corner stops.</summary>
    Vector2 mWanted, mWay;
    Vector2 mAside, mReached;
    int mStops, mPasses;

    /// <summary>After a step: what has become of the velocity.</summary>
    public void Reached(Vector2 velocity) => mReached = velocity;

    /// <summary>Before a step.</summary>
    /// <param name="furthest">So much of the corner may stand before its middle.</param>
    public Vector2 Turn(Vector2 velocity, float furthest)
    {
        float speed = velocity.Length();
        if (speed < kSlowest || FeetOf(solid) is not { } feet) return Straight(velocity);
        var wanted = velocity / speed;
        if (mAside != default)
        {
            if (Vector2.Dot(wanted, mWanted) < 0.95f) return Straight(velocity);
            if (mPasses == 0 && !IsFree(feet, mWay * kTouching)) return Vector2.Normalize(mAside + mWay / 2) * speed;
            // who runs on aslant would be back in his nook at once
            return mWay == mWanted || ++mPasses > kPasses ? Straight(velocity) : mWay * speed;
        }
        // who slides along a wall is on his way
        mStops = mReached.Length() < kStopped * speed ? mStops + 1 : 0;
        if (mStops < kPatience) return velocity;
        mStops = 0;
        if (IsFree(feet, wanted * kTouching)) return velocity;
        furthest += feet.Bounds.Width / 2 * CoreOf(feet);
        mWanted = wanted;
        foreach (var way in (ReadOnlySpan<Vector2>)[wanted, AlongX(wanted), AlongY(wanted)])
        {
            if (way == default || (mAside = WayRound(feet, way, furthest)) == default) continue;
            mWay = way;
            break;
        }
        return velocity;
    }

    Vector2 Straight(Vector2 velocity)
    {
        (mAside, mStops, mPasses) = (default, 0, 0);
        return velocity;
    }

    /// <summary>Aslant into a nook: each of the two ways may have its own way round.</summary>
    static Vector2 AlongX(Vector2 way) => MathF.Abs(way.X) < kAslant ? default : new(MathF.Sign(way.X), 0);

    static Vector2 AlongY(Vector2 way) => MathF.Abs(way.Y) < kAslant ? default : new(0, MathF.Sign(way.Y));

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
            if (sMet[i] is { Trigger: false, GivesWay: false, Solid.HasBody: false }) isFree = false;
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
