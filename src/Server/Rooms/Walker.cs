using System.Numerics;

namespace Server.Rooms;

/// <summary>How one player gets about in a match. Where he says he is he comes no sooner than he can walk there; until then he is on his way.</summary>
public sealed class Walker(RoomWorld world)
{
    readonly LobbyRules.LineRules mLine = world.Line;
    readonly OwnTime mTime = new(world.Line, world.Line.Jitter);

    /// <summary>Until then his line may still tell where he was before the match put him somewhere else.</summary>
    DateTimeOffset mIsOldUntil;

    DateTimeOffset mIsLostUntil;

    /// <summary>Who says hundreds of times a second that he is behind a wall would keep all rooms busy with looking for his way.</summary>
    public bool MayAskTheWay => world.Now >= mIsLostUntil;

    /// <param name="way">Its corners, from where he stands.</param>
    /// <param name="speed">Units a second.</param>
    /// <returns>How far he has come.</returns>
    public Vector2 Walk(IReadOnlyList<Vector2> way, float speed)
    {
        double seconds = LengthOf(way) / speed;
        // However much a line brings at once, each step of it was short.
        double step = Math.Min(seconds, mLine.Jitter);
        if (world.Now < mIsOldUntil && (step < seconds || !mTime.Has(step, world.Now))) return way[0];
        double gone = mTime.Spend(step, world.Now);
        if (gone >= seconds) return way[^1];
        world.Disbelieved?.Invoke($"a way of {seconds:0.0} s in {gone:0.0} s");
        if (way.Count > 2) IsLost();
        return PlaceOn(way, (float)gone * speed);
    }

    /// <summary>There is no way, or he has not come to its end.</summary>
    public void IsLost() => mIsLostUntil = world.Now + RoomLoop.Step;

    /// <summary>The match itself has put him somewhere else.</summary>
    public void WasPut()
    {
        mTime.Restart(world.Now);
        mIsOldUntil = world.Now + TimeSpan.FromSeconds(mLine.Pause);
        mIsLostUntil = default;
    }

    static float LengthOf(IReadOnlyList<Vector2> way)
    {
        float length = 0;
        for (int i = 1; i < way.Count; i++) length += Vector2.Distance(way[i - 1], way[i]);
        return length;
    }

    static Vector2 PlaceOn(IReadOnlyList<Vector2> way, float gone)
    {
        for (int i = 1; i < way.Count; i++)
        {
            float leg = Vector2.Distance(way[i - 1], way[i]);
            if (gone < leg) return Vector2.Lerp(way[i - 1], way[i], gone / leg);
            gone -= leg;
        }
        return way[^1];
    }
}
