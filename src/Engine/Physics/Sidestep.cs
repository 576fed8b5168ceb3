using System.Numerics;

namespace Engine;

/// <summary>Leads a body around a corner that it has run into.</summary>
sealed class Sidestep(Solid solid)
{
    /// <summary>Share of the wanted speed below which a body counts as stopped.</summary>
    const float kStoppedShare = 0.3f;

    /// <summary>Wanted speed, in units per second, below which a body isn't led around corners.</summary>
    const float kMinSpeed = 0.5f;

    /// <summary>Number of steps for which a body must be stopped before it looks for a way around.</summary>
    const int kStepsUntilSidestep = 3;

    /// <summary>A diagonal direction is also tried along a single axis if at least this share of it runs along that axis.</summary>
    const float kMinPart = 0.35f;

    /// <summary>Number of steps along one axis before the body takes its diagonal direction again.</summary>
    const int kStepsPastCorner = 6;

    /// <summary>The body looks for a way past a corner in sideways steps of this length.</summary>
    const float kSearchInterval = 0.08f;

    /// <summary>How far the way past a corner must be free.</summary>
    const float kFreeDistance = 0.6f;

    /// <summary>Distance up to which an obstacle ahead blocks the body.</summary>
    const float kContactDistance = 0.12f;

    /// <summary>How much smaller than the body a free place may be, on each side.</summary>
    const float kSkin = 0.04f;

    /// <summary>Share of a round collider's radius that must fit past a corner. The rest slides past it by itself.</summary>
    const float kCore = 0.5f;

    /// <summary>Cosine of the angle, some 18 degrees, by which a body may turn while it gets around a corner. If it turns further, it goes straight.</summary>
    const float kSameDirection = 0.95f;

    static readonly Collider[] sFound = new Collider[32];

    /// <summary>Direction in which the body wanted to go when a corner stopped it.</summary>
    Vector2 mWanted;

    /// <summary>The part of <see cref="mWanted"/> that a corner blocks: all of it, or that along one axis.</summary>
    Vector2 mWay;

    /// <summary>Direction in which the body evades the corner; zero while it doesn't.</summary>
    Vector2 mAside;

    /// <summary>Velocity after the last step.</summary>
    Vector2 mReached;
    int mStoppedSteps, mPassedSteps;

    /// <summary>Called after each step with the velocity that the body still has.</summary>
    public void Reached(Vector2 velocity) => mReached = velocity;

    /// <summary>Called before each step. Returns the velocity, turned aside if the body has to get around a corner.</summary>
    /// <param name="furthest">How far the corner may reach past the middle of the body.</param>
    public Vector2 Turn(Vector2 velocity, float furthest)
    {
        float speed = velocity.Length();
        if (speed < kMinSpeed || FeetOf(solid) is not { } feet) return GoStraight(velocity);
        var wanted = velocity / speed;
        if (mAside != default) return GoAround(velocity, speed, wanted, feet);
        // A body that slides along a wall hasn't stopped.
        mStoppedSteps = mReached.Length() < kStoppedShare * speed ? mStoppedSteps + 1 : 0;
        if (mStoppedSteps < kStepsUntilSidestep) return velocity;
        mStoppedSteps = 0;
        if (IsFree(feet, wanted * kContactDistance)) return velocity;
        // Half of the body has to get past the corner, too. Of a round one, only the core has to.
        float maxAside = furthest + feet.Bounds.Width / 2 * CoreOf(feet);
        FindWayAround(feet, wanted, maxAside);
        // If there is a way around, the body takes it from the next step on.
        return velocity;
    }

    /// <summary>Looks for a way past the corner: first in the whole direction, then along each axis alone. Sets <see cref="mAside"/> if there is one.</summary>
    void FindWayAround(Collider feet, Vector2 wanted, float maxAside)
    {
        mWanted = wanted;
        foreach (var way in (ReadOnlySpan<Vector2>)[wanted, AlongX(wanted), AlongY(wanted)])
        {
            if (way == default) continue;
            var aside = FindSide(feet, way, maxAside);
            if (aside == default) continue;
            mAside = aside;
            mWay = way;
            return;
        }
    }

    /// <summary>Returns the velocity for the next step around the corner, or the given velocity once the body has passed the corner or turned away.</summary>
    Vector2 GoAround(Vector2 velocity, float speed, Vector2 wanted, Collider feet)
    {
        bool hasTurned = Vector2.Dot(wanted, mWanted) < kSameDirection;
        if (hasTurned) return GoStraight(velocity);
        bool isStillBlocked = mPassedSteps == 0 && !IsFree(feet, mWay * kContactDistance);
        // The body also presses forward, so that it gets past the corner as soon as there is room.
        if (isStillBlocked) return Vector2.Normalize(mAside + mWay / 2) * speed;
        // The whole direction was blocked, and is free now.
        if (mWay == mWanted) return GoStraight(velocity);
        // After a diagonal run into a nook, the body goes on along one axis for a while, or it would be back in the nook at once.
        mPassedSteps++;
        return mPassedSteps > kStepsPastCorner ? GoStraight(velocity) : mWay * speed;
    }

    Vector2 GoStraight(Vector2 velocity)
    {
        mAside = default;
        mStoppedSteps = 0;
        mPassedSteps = 0;
        return velocity;
    }

    /// <summary>
    /// Direction along the x axis alone, or zero if the body hardly moves that way. The way out of a nook may lead along a single axis.
    /// </summary>
    static Vector2 AlongX(Vector2 way) => MathF.Abs(way.X) < kMinPart ? default : new(MathF.Sign(way.X), 0);

    static Vector2 AlongY(Vector2 way) => MathF.Abs(way.Y) < kMinPart ? default : new(0, MathF.Sign(way.Y));

    /// <summary>Direction in which the nearest way past the corner lies; zero if there is none.</summary>
    static Vector2 FindSide(Collider feet, Vector2 way, float maxAside)
    {
        var left = new Vector2(-way.Y, way.X);
        // Searches farther and farther out on both sides. A side on which something stands in the way is given up.
        bool isLeftFree = true, isRightFree = true;
        for (float aside = kSearchInterval; aside <= maxAside && (isLeftFree || isRightFree); aside += kSearchInterval)
        {
            isLeftFree = isLeftFree && IsFree(feet, left * aside);
            if (isLeftFree && IsOpen(feet, left * aside, way)) return left;
            isRightFree = isRightFree && IsFree(feet, -left * aside);
            if (isRightFree && IsOpen(feet, -left * aside, way)) return -left;
        }
        return default;
    }

    /// <summary>Whether the body could go on in its direction after it has moved by an offset.</summary>
    static bool IsOpen(Collider feet, Vector2 offset, Vector2 way) =>
        IsFree(feet, offset + way * kFreeDistance / 2, CoreOf(feet)) && IsFree(feet, offset + way * kFreeDistance, CoreOf(feet));

    static float CoreOf(Collider feet) => feet is CircleCollider ? kCore : 1;

    /// <summary>Whether the collider has room at an offset from its place. Bodies, triggers and obstacles that open by themselves don't count.</summary>
    static bool IsFree(Collider feet, Vector2 offset, float core = 1)
    {
        var box = feet.Bounds;
        var touches = new Layers((int)feet.Fixtures[0].CollidesWith);
        int count;
        if (feet is CircleCollider)
        {
            count = Physics.Overlap(box.Center + offset, box.Width / 2 * core - kSkin, sFound, touches);
        }
        else
        {
            var place = new Box(box.X + offset.X + kSkin, box.Y + offset.Y + kSkin, box.Width - 2 * kSkin, box.Height - 2 * kSkin);
            count = Physics.Overlap(place, sFound, touches);
        }
        bool isFree = true;
        for (int i = 0; i < count; i++)
            if (sFound[i] is { Trigger: false, GivesWay: false, Solid.HasBody: false }) isFree = false;
        Array.Clear(sFound, 0, count);
        return isFree;
    }

    static Collider? FeetOf(Solid solid)
    {
        foreach (var collider in solid.Colliders)
            if (!collider.Trigger && collider.Fixtures.Count > 0) return collider;
        return null;
    }
}
