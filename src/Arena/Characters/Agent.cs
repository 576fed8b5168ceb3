using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>Walks to a destination, along a path through the map.</summary>
public class Agent : Component
{
    const float kReplanInterval = 2, kReachedDistance = 0.25f, kStuckAfter = 0.7f;
    /// <summary>Squares of distances in units: a destination that moves farther needs a new path, and an agent that moves less in a step is stuck.</summary>
    const float kSquaredReplanDistance = 0.5f, kSquaredStuckDistance = 0.0004f;
    /// <summary>Free space in units that agents keep between them.</summary>
    const float kGap = 0.2f;

    static readonly List<Agent> sAll = [];

    readonly List<Vector2> mCorners = [];
    Walking? mWalking;
    Body? mBody;
    MapView? mMap;
    bool mWasIdle = true;
    int mNextCorner;
    double mPlannedAt;
    float mStuckFor;
    Vector2 mPlannedFor, mLastPlace;

    /// <summary>Speed in units per second. A character with <see cref="Walking"/> uses the speed from there.</summary>
    public float Speed { get; set; } = 3;
    public float Radius { get; set; } = 0.5f;
    /// <summary>Distance from the destination at which the agent stops.</summary>
    public float StopWithin { get; set; } = 0.3f;
    public Vector2 Velocity { get => mWalking?.Velocity ?? field; private set; }
    public Vector2? Destination { get; set; }
    /// <summary>Length of the rest of the path.</summary>
    public float Remaining { get; private set; }
    public bool HasPath { get; private set; }
    /// <summary>True if the agent was idle and has a destination now. The next physics step looks for a path.</summary>
    public bool PathPending => Destination is not null && !Stopped && mWasIdle;
    public bool Stopped { get; set; }

    /// <summary>The map on which the agent walks. Without one (null), the agent walks straight to its destination.</summary>
    internal MapLayout? Map
    {
        get
        {
            if (!mMap.IsAlive()) mMap = Scenes.Find<MapView>();
            return mMap?.Layout;
        }
    }

    protected override void OnEnabled()
    {
        sAll.Add(this);
        mWalking = Node.GetAbove<Character>()?.FindAbility<Walking>();
        mBody = Node.GetAbove<Body>();
        mCorners.Clear();
    }

    protected override void OnDisabled()
    {
        sAll.Remove(this);
        HasPath = false;
        mWasIdle = true;
        Move(Vector2.Zero);
    }

    protected override void OnStep()
    {
        var at = Place;
        mWasIdle = Destination is null || Stopped;
        if (Destination is not { } end || Stopped)
        {
            // Stops only once, since something else may move the character from now on.
            if (HasPath) Move(Vector2.Zero);
            HasPath = false;
            Remaining = 0;
            mCorners.Clear();
            return;
        }
        bool isDestinationNew = Vector2.DistanceSquared(end, mPlannedFor) > kSquaredReplanDistance;
        bool isPathOld = Clock.Now - mPlannedAt > kReplanInterval;
        if (mCorners.Count == 0 || isDestinationNew || isPathOld) Plan(at, end);
        while (mNextCorner < mCorners.Count - 1 && HasPassed(at)) mNextCorner++;
        Remaining = LengthLeft(at);
        if (!HasPath || Remaining <= StopWithin)
        {
            Move(Vector2.Zero);
            return;
        }
        var toCorner = mCorners[mNextCorner] - at;
        var way = toCorner.LengthSquared() > 0 ? Vector2.Normalize(toCorner) : Vector2.Zero;
        Move(way + Separation(at));
        PlanAgainIfStuck(at, end);
    }

    /// <summary>Looks for a new path if the agent has hardly moved for some time.</summary>
    void PlanAgainIfStuck(Vector2 at, Vector2 end)
    {
        bool hasMoved = Vector2.DistanceSquared(at, mLastPlace) > kSquaredStuckDistance;
        mLastPlace = at;
        if (hasMoved)
        {
            mStuckFor = 0;
            return;
        }
        mStuckFor += Clock.Step;
        if (mStuckFor <= kStuckAfter) return;
        mStuckFor = 0;
        Plan(at, end);
    }

    Vector2 Place => (mWalking?.Character.Node ?? mBody?.Node ?? Node).WorldPosition;

    void Plan(Vector2 at, Vector2 end)
    {
        mPlannedAt = Clock.Now;
        mPlannedFor = end;
        mNextCorner = 1; // The first corner is the start.
        if (Map is { } map)
        {
            HasPath = map.Walk.Find(at, end, mCorners) != PathKind.None;
            return;
        }
        HasPath = true;
        mCorners.Clear();
        mCorners.Add(at);
        mCorners.Add(end);
    }

    bool HasPassed(Vector2 at)
    {
        var from = mCorners[mNextCorner - 1];
        var to = mCorners[mNextCorner];
        bool isNear = Vector2.DistanceSquared(at, to) < kReachedDistance * kReachedDistance;
        bool isBeyond = Vector2.Dot(to - at, to - from) <= 0;
        return isNear || isBeyond;
    }

    float LengthLeft(Vector2 at)
    {
        if (!HasPath || mNextCorner >= mCorners.Count) return 0;
        var left = Vector2.Distance(at, mCorners[mNextCorner]);
        for (int i = mNextCorner + 1; i < mCorners.Count; i++) left += Vector2.Distance(mCorners[i - 1], mCorners[i]);
        return left;
    }

    /// <summary>Direction away from other agents nearby, so that the members of a crowd keep apart.</summary>
    Vector2 Separation(Vector2 at)
    {
        var push = Vector2.Zero;
        foreach (var other in sAll)
        {
            if (other == this) continue;
            var way = at - other.Place;
            var minDistance = Radius + other.Radius + kGap;
            var distance = way.Length();
            if (distance < minDistance && distance > 0.001f)
            {
                var away = way / distance;
                var missingDistance = minDistance - distance;
                push += away * missingDistance / minDistance;
            }
        }
        return push;
    }

    void Move(Vector2 way)
    {
        way = way.AtMostOne();
        if (mWalking is not null)
        {
            mWalking.Movement = way;
            return;
        }
        Velocity = way * Speed;
        if (mBody is not null) mBody.Velocity = Velocity;
        else Node.WorldPosition += Velocity * Clock.Step;
    }
}
