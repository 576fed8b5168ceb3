using System.Numerics;

namespace Server.Rooms;

/// <summary>
/// Limits how fast one player moves in a match. If a client reports a position that is too far away, the player gets only part of the way there.
/// </summary>
public sealed class WalkLimit(RoomWorld world)
{
    readonly LobbyRules.LineRules mConnectionRules = world.Line;
    readonly TimeBudget mTime = new(world.Line, most: world.Line.Jitter);

    /// <summary>Until this time, late messages may arrive with positions from before the match moved the player.</summary>
    DateTimeOffset mStaleUntil;

    DateTimeOffset mNoSearchUntil;

    /// <summary>
    /// True if the server may search for the player's path. After a search in vain, it waits for a moment before the next one. Otherwise a client that keeps
    /// reporting positions behind a wall would slow down all rooms.
    /// </summary>
    public bool MaySearch => world.Now >= mNoSearchUntil;

    /// <param name="way">Corners of the path, beginning with the player's position.</param>
    /// <param name="speed">In units per second.</param>
    /// <returns>The point on the path that the player can have reached.</returns>
    public Vector2 Walk(IReadOnlyList<Vector2> way, float speed)
    {
        double secondsNeeded = LengthOf(way) / speed;
        // Clients report short steps. A bad connection may deliver many of them at once, but doesn't make a single step longer.
        double secondsToSpend = Math.Min(secondsNeeded, mConnectionRules.Jitter);
        if (world.Now < mStaleUntil)
        {
            bool isStepTooLong = secondsNeeded > mConnectionRules.Jitter;
            if (isStepTooLong || !mTime.Has(secondsToSpend, world.Now)) return way[0];
        }
        double secondsGranted = mTime.Spend(secondsToSpend, world.Now);
        if (secondsGranted >= secondsNeeded) return way[^1];
        world.Disbelieved?.Invoke($"a way of {secondsNeeded:0.0} s in {secondsGranted:0.0} s");
        // Only a path with corners has cost a search.
        if (way.Count > 2) PauseSearch();
        return PlaceOn(way, (float)secondsGranted * speed);
    }

    /// <summary>Delays the next search for a path. Called if there was no path, or if the player can't have reached the end of the path yet.</summary>
    public void PauseSearch() => mNoSearchUntil = world.Now + RoomLoop.Step;

    /// <summary>Starts the limit anew. Called when the match itself moves the player, or accepts a move that is faster than walking.</summary>
    public void Restart()
    {
        mTime.Restart(world.Now);
        mStaleUntil = world.Now + TimeSpan.FromSeconds(mConnectionRules.Pause);
        mNoSearchUntil = default;
    }

    static float LengthOf(IReadOnlyList<Vector2> way)
    {
        float length = 0;
        for (int i = 1; i < way.Count; i++) length += Vector2.Distance(way[i - 1], way[i]);
        return length;
    }

    static Vector2 PlaceOn(IReadOnlyList<Vector2> way, float distance)
    {
        for (int i = 1; i < way.Count; i++)
        {
            float leg = Vector2.Distance(way[i - 1], way[i]);
            if (distance < leg) return Vector2.Lerp(way[i - 1], way[i], distance / leg);
            distance -= leg;
        }
        return way[^1];
    }
}
