using System.Numerics;
using Maps;

namespace Play;

/// <summary>Steers the player's figure across a map with the keys W, A, S and D, on a path that avoids the walls.</summary>
sealed class Legs(PlayedGame game, MapLayout map)
{
    /// <summary>Distance at which a corner of the path counts as reached.</summary>
    const float kReachedDistance = 0.6f;

    readonly List<Vector2> mWay = [];
    HashSet<string> mHeldKeys = [];

    /// <summary>Walks towards a place: holds down the keys for the next part of the path. They stay down until the next call.</summary>
    public Task StepTowards(Vector2 here, Vector2 there)
    {
        map.Walk.Find(here, there, mWay);
        Vector2 next = mWay.FirstOrDefault(corner => Vector2.Distance(corner, here) > kReachedDistance, there);
        return Hold(next - here);
    }

    public Task Stop() => Hold(Vector2.Zero);

    async Task Hold(Vector2 way)
    {
        // Four keys make eight directions. The sine of 22.5 degrees chooses the nearest one.
        float threshold = 0.38f * way.Length();
        (string Key, bool IsWanted)[] keys = [("D", way.X > threshold), ("A", way.X < -threshold), ("W", way.Y > threshold), ("S", way.Y < -threshold)];
        var wanted = keys.Where(key => key.IsWanted).Select(key => key.Key).ToHashSet();
        foreach (string key in mHeldKeys.Except(wanted)) await game.Do($"key {key} up");
        foreach (string key in wanted.Except(mHeldKeys)) await game.Do($"key {key} down");
        mHeldKeys = wanted;
    }
}
