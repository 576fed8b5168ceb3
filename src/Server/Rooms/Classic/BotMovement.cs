using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>Moves a bot along the paths of a map, around everybody else.</summary>
public sealed class BotMovement(MapLayout map, Action<Position> moveTo, Random chance)
{
    /// <summary>Numbers that clients use for the animation of a figure.</summary>
    const byte kIdle = (byte)PlayerState.Idle, kWalk = (byte)PlayerState.Walk, kGhostIdle = (byte)PlayerState.GhostIdle;

    /// <summary>Distance that a bot keeps from other figures where it stops, in world units.</summary>
    const float kStandingDistance = 1.1f;

    /// <summary>Distance at which a walking bot starts to avoid other figures, in world units.</summary>
    const float kAvoidDistance = 1.3f;

    /// <summary>Distance to walls that a bot keeps when it avoids others, in world units.</summary>
    const float kWallDistance = 0.42f;

    /// <summary>Distance to walls that a bot needs to get past them, in world units.</summary>
    const float kMinWallDistance = 0.3f;

    /// <summary>Distance to the goal below which a bot notices that somebody stands there, in world units.</summary>
    const float kGoalInSight = 4;

    /// <summary>Seconds for which a wall may block a bot's way before the bot looks for a new path.</summary>
    const double kMaxTimeStuck = 0.4;

    /// <summary>The path, beginning with the place where the bot stood when it set out.</summary>
    readonly List<Vector2> mCorners = [];
    int mNext;
    Vector2 mGoal;
    Direction mFacing = Direction.LEFT;
    double mStuck;

    public BotMovement(MapLayout map, ClassicSeat seat, Random chance) : this(map, seat.MoveTo, chance)
    {
    }

    /// <summary>The map with its obstacles. It may change, for example when a gate opens or the bot is locked up.</summary>
    public MapLayout Map { get; set; } = map;
    public Vector2 Place { get; private set; }
    public bool IsWalking => mNext < mCorners.Count;

    /// <summary>Where the bot is walking to; its own position while it stands.</summary>
    public Vector2 Goal => IsWalking ? mGoal : Place;

    /// <summary>The next corner of the path; the bot's own position while it stands.</summary>
    public Vector2 Heading => IsWalking ? mCorners[mNext] : Place;

    public void PutAt(Vector2 place)
    {
        Place = place;
        Stop();
    }

    /// <summary>
    /// Distance that a standing bot keeps from figures above and below it, as a multiple of the distance to those beside it. It is greater than 1 for tall
    /// figures, since the one in front would hide the one behind.
    /// </summary>
    public float Tall { get; init; } = 1;

    /// <summary>True for a ghost, which goes straight through walls.</summary>
    public bool Floats { get; set; }

    /// <summary>Starts to walk to the goal, or as near to it as a path leads. If there is no path at all, stops the bot and returns false.</summary>
    public bool GoTo(Vector2 goal)
    {
        bool isOnTheWay = IsWalking && Vector2.DistanceSquared(goal, mGoal) < 0.01f;
        return isOnTheWay || FindPath(goal);
    }

    /// <summary>Like <see cref="GoTo"/>, but looks for a new path even if the bot is already on its way to this goal.</summary>
    bool FindPath(Vector2 goal)
    {
        if (Floats)
        {
            mCorners.Clear();
            mCorners.AddRange([Place, goal]);
        }
        else if (Map.Walk.Find(Place, goal, mCorners) == PathKind.None)
        {
            Stop();
            return false;
        }
        mGoal = mCorners[^1];
        mNext = 1;
        mStuck = 0;
        return true;
    }

    public void Stop()
    {
        mCorners.Clear();
        mNext = 0;
        moveTo(Stance(Floats ? kGhostIdle : kIdle));
    }

    /// <summary>Moves the bot on by one time step.</summary>
    /// <param name="others">Positions of the figures to avoid. The bot's own may be among them.</param>
    public void Step(float seconds, float speed, IReadOnlyList<Vector2> others)
    {
        if (!IsWalking) return;
        float stepLength = speed * seconds;
        bool isLast = mNext == mCorners.Count - 1;
        if (isLast && !Floats) AvoidTakenGoal(others);
        Vector2 corner = mCorners[mNext];
        Vector2 ahead = corner - Place;
        // The bot may cut off all corners but the last.
        float tolerance = isLast ? 0.05f : 0.3f;
        bool reachesCorner = ahead.Length() <= Math.Max(stepLength, tolerance);
        if (reachesCorner)
        {
            mNext++;
            mStuck = 0;
            if (isLast)
            {
                Place = corner;
                Stop();
            }
            return;
        }
        Vector2 straight = Vector2.Normalize(ahead);
        if (Floats)
        {
            Place += straight * stepLength;
            moveTo(Stance(kGhostIdle));
            return;
        }
        bool isNearlyThere = isLast && ahead.Length() < kAvoidDistance;
        Vector2 next = isNearlyThere ? Place + straight * stepLength : StepPastOthers(straight, stepLength, others);
        // After avoiding others, the bot may have a wall in its way.
        bool isBlocked = !Map.Obstacles.CanWalk(next, corner, kMinWallDistance);
        if (isBlocked) mStuck += seconds;
        if (isBlocked && mStuck > kMaxTimeStuck)
        {
            // From the bot's old position, the search might find the same path again.
            if (Map.Obstacles.IsFree(next, kMinWallDistance)) Place = next;
            FindPath(mGoal);
            return;
        }
        bool movesSideways = MathF.Abs(next.X - Place.X) > 0.2f * stepLength;
        if (movesSideways) mFacing = next.X > Place.X ? Direction.RIGHT : Direction.LEFT;
        Place = next;
        moveTo(Stance(kWalk));
    }

    public void Face(Vector2 what)
    {
        mFacing = what.X > Place.X ? Direction.RIGHT : Direction.LEFT;
        if (!IsWalking) moveTo(Stance(Floats ? kGhostIdle : kIdle));
    }

    Position Stance(byte state) => new(Place.X, Place.Y, ventId: null, hiddenAtId: null, mFacing, state);

    /// <summary>Where the next step leads: past others who are ahead or, if a wall is too near there, straight on.</summary>
    Vector2 StepPastOthers(Vector2 straight, float stepLength, IReadOnlyList<Vector2> others)
    {
        Vector2 pastOthers = Place + AvoidOthers(straight, others) * stepLength;
        return Map.Obstacles.IsFree(pastOthers, kWallDistance) ? pastOthers : Place + straight * stepLength;
    }

    /// <summary>The direction for the next step, turned aside to avoid others ahead. Figures that meet keep to the right.</summary>
    Vector2 AvoidOthers(Vector2 straight, IReadOnlyList<Vector2> others)
    {
        Vector2 aside = default;
        foreach (Vector2 other in others)
        {
            Vector2 off = Place - other;
            float distance = off.Length();
            bool isBehind = Vector2.Dot(off, straight) > 0;
            if (isBehind || distance > kAvoidDistance || IsMe(other)) continue;
            Vector2 right = new(straight.Y, -straight.X);
            // Somebody who stands almost straight ahead is also passed on the right.
            bool passesOnRight = Vector2.Dot(off, right) >= -0.1f;
            float side = passesOnRight ? 1 : -1;
            float nearness = 1 - distance / kAvoidDistance;
            aside += right * side * nearness;
        }
        return aside == default ? straight : Vector2.Normalize(straight + 1.2f * aside);
    }

    bool IsTaken(Vector2 place, IReadOnlyList<Vector2> others)
    {
        foreach (Vector2 other in others)
        {
            Vector2 apart = (place - other) / new Vector2(1, Tall);
            // With the full distance, the place right beside a figure could count as taken.
            bool isTooClose = apart.LengthSquared() < kStandingDistance * kStandingDistance * 0.8f;
            if (isTooClose && !IsMe(other)) return true;
        }
        return false;
    }

    bool IsMe(Vector2 other) => Vector2.DistanceSquared(other, Place) < 0.0001f;

    /// <summary>Changes the goal to a free place beside it, if the bot is near enough to see that somebody stands there.</summary>
    void AvoidTakenGoal(IReadOnlyList<Vector2> others)
    {
        Vector2 goal = mCorners[^1];
        bool seesGoal = Vector2.Distance(Place, goal) < kGoalInSight;
        if (!seesGoal || !IsTaken(goal, others)) return;
        if (FindPlaceBeside(goal, others) is not { } free) return;
        mCorners[^1] = free;
        mGoal = free;
    }

    /// <summary>Finds a free place next to a taken one; null if there is none.</summary>
    Vector2? FindPlaceBeside(Vector2 taken, IReadOnlyList<Vector2> others)
    {
        float firstAngle = chance.NextSingle() * MathF.Tau;
        // Tries eight directions, and then the same ones farther away.
        for (float away = kStandingDistance; away < 4 * kStandingDistance; away += 0.6f)
            for (int i = 0; i < 8; i++)
            {
                float angle = firstAngle + i * MathF.Tau / 8;
                var (sin, cos) = MathF.SinCos(angle);
                Vector2 beside = taken + new Vector2(cos, sin) * away;
                bool isFree = !IsTaken(beside, others) && Map.Obstacles.IsFree(beside, kWallDistance);
                if (isFree && Map.Obstacles.CanWalk(taken, beside, kMinWallDistance)) return beside;
            }
        return null;
    }
}
