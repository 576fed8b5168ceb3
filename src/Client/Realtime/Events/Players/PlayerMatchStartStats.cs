using Protocol;

namespace Client;

/// <summary>The statistics with which the player begins a match.</summary>
public sealed class PlayerMatchStartStats : CoreEvent
{
    public readonly Dictionary<string, object?> stats = [];

    public PlayerMatchStartStats(KeyValues? sfsObj)
    {
        foreach (string key in sfsObj?.Keys ?? []) stats[key] = sfsObj!.Get(key);
    }
}
