using Protocol;

namespace Client;

/// <summary>The player's statistics at the start of a match.</summary>
public sealed class PlayerMatchStartStats : CoreEvent
{
    public readonly Dictionary<string, object?> stats = [];

    public PlayerMatchStartStats(KeyValues? sfsObj)
    {
        if (sfsObj is null) return;
        foreach (string key in sfsObj.Keys) stats[key] = sfsObj.Get(key);
    }
}
