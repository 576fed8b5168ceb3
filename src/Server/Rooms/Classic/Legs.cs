using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>The legs of a bot: they walk the ways of a map as fast as a person and keep clear of everybody else.</summary>
public sealed class Legs(MapLayout map, Action<Position> moveTo, Random chance)
{
    /// <summary>As programs number what a figure does.</summary>
    const byte kStands = (byte)PlayerState.Idle, kWalks = (byte)PlayerState.Walk, kFloats = (byte)PlayerState.GhostIdle;

    /// <summary>Between the feet of two who stand.</summary>
    const float kElbowRoom = 1.1f;

    /// <summary>From which distance on two who walk make way.</summary>
    const float kGivesWay = 1.3f;
    const float kTight = 0.42f;

    readonly List<Vector2> mCorners = [];
    int mNext;
    Vector2 mGoal;
    Direction mFacing = Direction.LEFT;
    double mStuck;

    public Legs(MapLayout map, ClassicSeat seat, Random chance) : this(map, seat.MoveTo, chance)
    {
    }

    /// <summary>What is in his way; a gate may open, or he is locked up.</summary>
    public MapLayout Map { get; set; } = map;
    public Vector2 Place { get; private set; }
    public bool IsWalking => mNext < mCorners.Count;

    /// <summary>Where he walks to, or stands.</summary>
    public Vector2 Goal => IsWalking ? mGoal : Place;

    /// <summary>The next corner of his way.</summary>
    public Vector2 Heading => IsWalking ? mCorners[mNext] : Place;

    public void PutAt(Vector2 place)
    {
        Place = place;
        Stop();
    }

    /// <summary>So much more room he leaves above and below: right before somebody he would hide him.</summary>
    public float Tall { get; init; } = 1;

    /// <summary>Ghosts go straight through walls.</summary>
    public bool Floats { get; set; }

    /// <summary>Sets out; false when there is no way.</summary>
    public bool GoTo(Vector2 goal)
    {
        if (IsWalking && Vector2.DistanceSquared(goal, mGoal) < 0.01f) return true;
        if (Floats) mCorners.Clear();
        if (Floats) mCorners.AddRange([Place, goal]);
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
        moveTo(Stance(Floats ? kFloats : kStands));
    }

    /// <summary>Goes on for a moment.</summary>
    /// <param name="others">Where everybody else stands who takes up room.</param>
    public void Step(float seconds, float speed, IReadOnlyList<Vector2> others)
    {
        if (!IsWalking) return;
        float way = speed * seconds;
        Vector2 corner = mCorners[mNext];
        bool isLast = mNext == mCorners.Count - 1;
        if (isLast && !Floats && Vector2.Distance(Place, corner) < 4 && IsTaken(corner, others)) corner = StandBeside(corner, others);
        Vector2 ahead = corner - Place;
        if (ahead.Length() <= Math.Max(way, isLast ? 0.05f : 0.3f))
        {
            if (isLast) Place = corner;
            mNext++;
            mStuck = 0;
            if (!IsWalking) Stop();
            return;
        }
        Vector2 straight = Vector2.Normalize(ahead);
        if (Floats)
        {
            Place += straight * way;
            moveTo(Stance(kFloats));
            return;
        }
        bool isNearlyThere = isLast && ahead.Length() < kGivesWay;
        Vector2 next = Place + (isNearlyThere ? straight : MakeWay(straight, others)) * way;
        if (!Map.Obstacles.IsFree(next, kTight)) next = Place + straight * way;
        // Who was pushed off his line may have a corner before him now.
        if (!Map.Obstacles.CanWalk(next, corner, 0.3f) && (mStuck += seconds) > 0.4)
        {
            Vector2 goal = mGoal;
            mGoal = new Vector2(float.NaN);
            Place = Map.Obstacles.IsFree(next, 0.3f) ? next : Place;
            GoTo(goal);
            return;
        }
        if (MathF.Abs(next.X - Place.X) > 0.2f * way) mFacing = next.X > Place.X ? Direction.RIGHT : Direction.LEFT;
        Place = next;
        moveTo(Stance(kWalks));
    }

    public void Face(Vector2 what)
    {
        mFacing = what.X > Place.X ? Direction.RIGHT : Direction.LEFT;
        if (!IsWalking) moveTo(Stance(Floats ? kFloats : kStands));
    }

    Position Stance(byte state) => new(Place.X, Place.Y, null, null, mFacing, state);

    /// <summary>Everybody keeps a little to his right of who comes towards him.</summary>
    Vector2 MakeWay(Vector2 straight, IReadOnlyList<Vector2> others)
    {
        Vector2 aside = default;
        foreach (Vector2 other in others)
        {
            Vector2 off = Place - other;
            float distance = off.Length();
            if (distance > kGivesWay || IsMe(other) || Vector2.Dot(off, straight) > 0) continue;
            Vector2 right = new(straight.Y, -straight.X);
            float side = Vector2.Dot(off, right) >= -0.1f ? 1 : -1;
            aside += right * side * (1 - distance / kGivesWay);
        }
        return aside == default ? straight : Vector2.Normalize(straight + 1.2f * aside);
    }

    bool IsTaken(Vector2 place, IReadOnlyList<Vector2> others)
    {
        foreach (Vector2 other in others)
            if (!IsMe(other) && ((place - other) / new Vector2(1, Tall)).LengthSquared() < kElbowRoom * kElbowRoom * 0.8f) return true;
        return false;
    }

    bool IsMe(Vector2 other) => Vector2.DistanceSquared(other, Place) < 0.0001f;

    /// <summary>The place is somebody's already: the next best one round it.</summary>
    Vector2 StandBeside(Vector2 place, IReadOnlyList<Vector2> others)
    {
        float turn = chance.NextSingle() * MathF.Tau;
        for (float away = kElbowRoom; away < 4 * kElbowRoom; away += 0.6f)
            for (int i = 0; i < 8; i++)
            {
                var (sin, cos) = MathF.SinCos(turn + i * MathF.Tau / 8);
                Vector2 beside = place + new Vector2(cos, sin) * away;
                if (IsTaken(beside, others) || !Map.Obstacles.IsFree(beside, kTight) || !Map.Obstacles.CanWalk(place, beside, 0.3f)) continue;
                mGoal = mCorners[^1] = beside;
                return beside;
            }
        return place;
    }
}
