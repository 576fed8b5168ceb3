using System.Numerics;
using Maps;

namespace Play;

/// <summary>Walks a figure round the walls of its map with W, A, S and D.</summary>
sealed class Legs(PlayedGame game, MapLayout map)
{
    readonly List<Vector2> mWay = [];
    HashSet<string> mHeldKeys = [];

    /// <summary>Walks towards a place: holds down the keys for the next part of the path. They stay down until the next call.</summary>
    public Task StepTowards(Vector2 here, Vector2 there)
    {
        map.Walk.Find(here, there, mWay);
        Vector2 next = mWay.FirstOrDefault(corner => Vector2.Distance(corner, here) > 0.6f, there);
        return Hold(next - here);
    }

    public Task Stop() => Hold(Vector2.Zero);

    async Task Hold(Vector2 way)
    {
        // The sine of half the angle between two neighbouring directions, of which there are eight.
        float threshold = 0.38f * way.Length();
        (string Key, bool IsWanted)[] keys = [("D", way.X > threshold), ("A", way.X < -threshold), ("W", way.Y > threshold), ("S", way.Y < -threshold)];
        var wanted = keys.Where(key => key.IsWanted).Select(key => key.Key).ToHashSet();
        foreach (string key in mHeldKeys.Except(wanted)) await game.Do($"key {key} up");
        foreach (string key in wanted.Except(mHeldKeys)) await game.Do($"key {key} down");
        mHeldKeys = wanted;
    }
}
